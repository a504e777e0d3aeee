/** Tells the whole seconds left, down to 0, by the clock: timers pause while the user is in another app. */
export function countDown(seconds: number, tell: (left: number) => void) {
  const end = performance.now() + seconds * 1000
  tell(seconds)
  const timer = setInterval(() => {
    const left = Math.max(0, Math.ceil((end - performance.now()) / 1000))
    tell(left)
    if (!left) clearInterval(timer)
  }, 1000)
  return () => clearInterval(timer)
}

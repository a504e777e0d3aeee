/** Runs work one after another, in the order in which it is given. What fails stops only itself. */
export function createQueue() {
  let tail: Promise<unknown> = Promise.resolve()
  return <Result>(work: () => Promise<Result>): Promise<Result> => {
    const done = tail.then(work)
    tail = done.catch(() => {})
    return done
  }
}

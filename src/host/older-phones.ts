// What the oldest phones lack on which the app runs: iOS 16.4, web view 109. `tests/oldest-phones.test.ts` finds the rest.

function fill(target: object, functions: Record<string, (...args: any[]) => unknown>) {
  for (const [name, value] of Object.entries(functions)) {
    if (!(name in target)) Object.defineProperty(target, name, { value, writable: true, configurable: true })
  }
}

fill(Array.prototype, {
  toReversed(this: unknown[]) {
    return [...this].reverse()
  },
  toSorted(this: unknown[], compare) {
    return [...this].sort(compare)
  },
  toSpliced(this: unknown[], ...change) {
    const copy = [...this]
    copy.splice(...(change as [number]))
    return copy
  },
})

fill(URL, {
  canParse(url, base) {
    try {
      return Boolean(new URL(url, base))
    } catch {
      return false
    }
  },
})

fill(AbortSignal, {
  timeout(ms) {
    const limit = new AbortController()
    setTimeout(() => limit.abort(new DOMException('', 'TimeoutError')), ms)
    return limit.signal
  },
  any(signals: AbortSignal[]) {
    const first = new AbortController()
    for (const signal of signals) {
      const abort = () => first.abort(signal.reason)
      if (signal.aborted) abort()
      else signal.addEventListener('abort', abort, { once: true, signal: first.signal })
    }
    return first.signal
  },
})

fill(Element.prototype, {
  checkVisibility(this: Element) {
    return this.getClientRects().length > 0 && getComputedStyle(this).visibility === 'visible'
  },
})

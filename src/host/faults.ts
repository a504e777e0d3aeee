const early: unknown[] = []
let report: (fault: unknown) => void = fault => early.push(fault)

/** An error that nobody has caught. */
export const noteFault = (fault: unknown) => report(fault)

/** Whoever reports them comes after the first page, and gets the earlier ones too. */
export function onFault(fn: (fault: unknown) => void) {
  report = fn
  early.splice(0).forEach(fn)
}

addEventListener('error', ({ error }) => error && noteFault(error))
addEventListener('unhandledrejection', ({ reason }) => noteFault(reason))

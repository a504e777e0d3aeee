/**
 * How every call of the host layer fails. `errMsg` is "<call>:fail <cause>". It is no `Error` and has no `message`:
 * a page that shows `message` then falls back to its own text instead of showing a technical one.
 */
export class HostError {
  /** The service's own code, where it has one. */
  code?: number
  /** HTTP status. */
  status?: number
  /** The user backed out: show nothing. */
  cancelled?: true
  /** A right was refused. */
  denied?: true

  constructor(
    readonly errMsg: string,
    more: Pick<HostError, 'code' | 'status' | 'cancelled' | 'denied'> = {},
  ) {
    Object.assign(this, more)
  }
}

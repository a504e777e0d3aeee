/** Runs tasks in their order, so many at once. */
export class TaskQueue {
  private running = 0
  private readonly waiting: (() => Promise<void>)[] = []

  constructor(private readonly limit = 6) {}

  /** Resolves with the task's result, or with the error that it ended in: it never rejects. */
  push<T>(task: () => T | Promise<T>): Promise<T | unknown> {
    return new Promise(resolve => {
      this.waiting.push(async () => {
        try {
          resolve(await task())
        } catch (error) {
          resolve(error)
        }
      })
      this.next()
    })
  }

  private next() {
    if (this.running >= this.limit) return
    const start = this.waiting.shift()
    if (!start) return
    this.running++
    void Promise.resolve()
      .then(start)
      .then(() => {
        this.running--
        this.next()
      })
  }
}

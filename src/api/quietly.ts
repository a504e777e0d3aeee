let isOn = false

export const isQuiet = () => isOn

/**
 * The user hears nothing of what `read` asks the back end for until its first `await`: neither a refusal nor a lost network.
 * For whoever shows by himself what has become of it, or reads again soon.
 */
export function quietly<Result>(read: () => Result): Result {
  const before = isOn
  isOn = true
  try {
    return read()
  } finally {
    isOn = before
  }
}

import { phone } from '../phone'

/** In ms: shorter pauses between answers tell nothing of the network. */
const SILENCE = 5000

let heardAt = performance.now()
let hasFailed = false

/** A request has come to nothing. */
export const noteFailure = () => void (hasFailed = true)

/** Something has come from afar. */
export function noteAnswer() {
  const now = performance.now()
  const isBack = hasFailed && now - heardAt > SILENCE
  heardAt = now
  hasFailed = false
  if (isBack) phone.heardAgain.emit()
}

// What the phone itself notices it tells itself.
phone.network.on(() => (hasFailed = false))

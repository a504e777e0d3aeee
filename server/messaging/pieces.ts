/** In bytes a second: what a weak network carries beside pictures and pages. */
const SPEED = 3_000
/** In seconds: phones take a longer silence for a dead connection, and their users wait no longer for an answer. */
const within = { event: 20, answer: 10 }

/** Short items go together, since each piece costs time, and long ones apart. Who takes the first alone makes no others. */
export function* inPieces<Item extends object>(items: Iterable<Item>, carrier: keyof typeof within) {
  const size = SPEED * within[carrier]
  let piece: Item[] = []
  let room = size
  for (const item of items) {
    const length = Buffer.byteLength(JSON.stringify(item))
    if (length > room && piece.length) {
      yield piece
      piece = []
      room = size
    }
    piece.push(item)
    room -= length
  }
  if (piece.length) yield piece
}

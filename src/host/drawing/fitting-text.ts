import { segmenter } from './text'

/** A character or an inline picture, and where it begins among all of them. */
interface Piece {
  node: Text | HTMLImageElement
  start: number
}

function piecesOf(element: Element) {
  const pieces: Piece[] = []
  let length = 0
  const walk = (parent: Node) => {
    for (const node of parent.childNodes) {
      if (!(node instanceof Text || node instanceof HTMLImageElement)) walk(node)
      else {
        pieces.push({ node, start: length })
        length += node instanceof Text ? node.length : 1
      }
    }
  }
  walk(element)
  return { pieces, length }
}

/**
 * How many characters of an element stand on its first lines when the last of these must also have room for `tail` px.
 * Infinity when the element has no further lines. A picture counts as one character; none is cut in half. The lines are
 * those on the screen, whatever the script and the font. Pictures have no margins.
 */
export function fittingCharacters(element: HTMLElement, lines: number, tail: number) {
  const { pieces, length } = piecesOf(element)
  const lineHeight = parseFloat(getComputedStyle(element).lineHeight)
  const area = element.getBoundingClientRect()
  const pieceAt = (index: number) => pieces.findLast(({ start }) => start <= index)!
  const lineOf = ({ top, bottom }: DOMRect) => Math.floor(((top + bottom) / 2 - area.top) / lineHeight)

  const range = document.createRange()
  function boxesOfFirst(count: number) {
    const { node, start } = pieceAt(count - 1)
    range.setStart(element, 0)
    if (node instanceof Text) range.setEnd(node, count - start)
    else range.setEndAfter(node)
    return [...range.getClientRects()]
  }

  const isBeyond = (box: DOMRect) => lineOf(box) >= lines
  function hasRoomForTail(count: number) {
    const boxes = boxesOfFirst(count)
    if (boxes.some(isBeyond)) return false
    // Added up, since a script that runs the other way ends in the middle of its line. An element and its text have the
    // same box: it counts once.
    const onLastLine = new Map(boxes.flatMap(box => (lineOf(box) === lines - 1 ? [[box.left, box.width]] : [])))
    let taken = tail
    for (const width of onLastLine.values()) taken += width
    return taken <= area.width
  }

  if (!length || !boxesOfFirst(length).some(isBeyond)) return Infinity
  let [fitting, beyond] = [0, length]
  while (beyond - fitting > 1) {
    const middle = Math.floor((fitting + beyond) / 2)
    if (hasRoomForTail(middle)) fitting = middle
    else beyond = middle
  }
  if (!fitting) return 0
  const { node, start } = pieceAt(fitting)
  return node instanceof Text ? start + (segmenter.segment(node.data).containing(fitting - start)?.index ?? 0) : fitting
}

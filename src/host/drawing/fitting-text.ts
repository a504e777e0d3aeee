/** A character or an inline picture, and where it begins among all of them. */
interface Piece {
  node: Text | HTMLImageElement
  start: number
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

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
 * those on the screen, whatever the script and the font.
 */
export function fittingCharacters(element: HTMLElement, lines: number, tail: number) {
  const { pieces, length } = piecesOf(element)
  const lineHeight = parseFloat(getComputedStyle(element).lineHeight)
  const area = element.getBoundingClientRect()
  const range = document.createRange()

  const pieceAt = (index: number) => pieces.findLast(({ start }) => start <= index)!
  function boxOf(index: number) {
    const { node, start } = pieceAt(index)
    if (node instanceof HTMLImageElement) return node.getBoundingClientRect()
    range.setStart(node, index - start)
    range.setEnd(node, index - start + 1)
    return [...range.getClientRects()].at(-1) ?? area
  }
  const lineOf = ({ top, bottom }: DOMRect) => Math.floor(((top + bottom) / 2 - area.top) / lineHeight)

  if (!length || lineOf(boxOf(length - 1)) < lines) return Infinity
  let [end, beyond] = [0, length - 1]
  while (end < beyond) {
    const middle = Math.floor((end + beyond) / 2)
    if (lineOf(boxOf(middle)) < lines) end = middle + 1
    else beyond = middle
  }
  const isUnderTail = (box: DOMRect) => lineOf(box) === lines - 1 && box.right > area.right - tail
  while (end && isUnderTail(boxOf(end - 1))) end--
  if (!end) return 0
  const { node, start } = pieceAt(end)
  return node instanceof Text ? start + (segmenter.segment(node.data).containing(end - start)?.index ?? 0) : end
}

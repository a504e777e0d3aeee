type RobotPart = { type: 'text'; content: string } | { type: 'image'; url: string }

const PICTURE = /\[IMAGE:[ \t]*(https?:\/\/[^\]\s]+)[ \t]*\]/g
const PICTURE_START = '[IMAGE:'

/**
 * The assistant's words and the pictures that it names among them. `streaming`: the text is still arriving, and a
 * picture that has only begun is left out.
 */
export function splitRobotText(text = '', { streaming = false } = {}): RobotPart[] {
  const parts: RobotPart[] = []
  const addText = (content: string) => content && parts.push({ type: 'text', content })
  let end = 0
  for (const { 0: marker, 1: url, index } of text.matchAll(PICTURE)) {
    addText(text.slice(end, index))
    parts.push({ type: 'image', url: url! })
    end = index + marker.length
  }
  const rest = text.slice(end)
  const begun = streaming ? rest.lastIndexOf(PICTURE_START) : -1
  addText(begun < 0 ? rest : rest.slice(0, begun))
  return parts.length ? parts : [{ type: 'text', content: '' }]
}

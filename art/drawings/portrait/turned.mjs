/** Turns a drawing that faces front by a few degrees, as if it lay on a ball: what is in its middle moves most, the far side narrows. */

const round = n => Math.round(n * 10) / 10

/** Absolute commands without arcs. */
const turnPath = (path, place) =>
  path.replace(/([A-Z])([^A-Z]*)/g, (_, command, values) => {
    let across = command !== 'V'
    const turned = values.replace(/-?\d*\.?\d+/g, n => {
      const value = across ? String(round(place(Number(n)))) : n
      if (command !== 'H' && command !== 'V') across = !across
      return value
    })
    return command + turned
  })

/** `by` is how far the middle moves, `radius` half the width of the ball. What stands in a group of its own is moved as a whole. */
export function turned(drawing, by, radius) {
  const pull = x => Math.max(0, 1 - (x / radius) ** 2)
  const place = x => x + by * pull(x)
  const narrowed = x => (Math.abs(x) < radius ? 1 - (2 * by * x) / radius ** 2 : 1)
  let within = 0
  return drawing.replace(/<(\/?)(\w+)([^>]*?)(\/?)>/g, (tag, closing, name, attributes, isEmpty) => {
    if (name === 'g' && closing) {
      if (within) within--
      return tag
    }
    if (within) {
      if (name === 'g') within++
      return tag
    }
    if (name === 'g') {
      const moved = /transform="translate\((-?[\d.]+)/.exec(attributes)
      if (!moved) return /transform=/.test(attributes) ? ((within = 1), tag) : tag
      within = 1
      const x = Number(moved[1])
      return tag.replace(
        /translate\((-?[\d.]+)([^)]*)\)/,
        `translate(${round(place(x))}$2) scale(${narrowed(x).toFixed(3)} 1)`,
      )
    }
    return `<${name}${attributes
      .replace(/ d="([^"]*)"/, (_, path) => ` d="${turnPath(path, place)}"`)
      .replace(/ cx="([^"]*)"/, (_, x) => ` cx="${round(place(Number(x)))}"`)
      .replace(
        /rotate\((\S+) (\S+) (\S+)\)/,
        (_, a, x, y) => `rotate(${a} ${round(place(Number(x)))} ${y})`,
      )}${isEmpty}>`.replace(/^</, closing ? '</' : '<')
  })
}

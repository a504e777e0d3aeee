import postcss, { list, type Container, type Declaration } from 'postcss'

type Value = string | number
/** Class, where it applies ('' for everywhere, '.c-page.dark ' for inside such an element), property. */
export type Rules = Record<string, Record<string, Record<string, Value>>>
/** The native renderer finds a class alone, with a theme or inside another element; it knows no other selectors. */
const SELECTOR =
  /^(?<around>(?:\.[\w-]+)+ )?\.(?<name>[\w-]+)(?<theme>\.(?:light|dark))?(?<pseudo>::?(?:before|after))?$/

/** What the native renderer does not know: a property, or some of its values. */
const REFUSED: [property: RegExp, value?: RegExp][] = [
  [/^(cursor|vertical-align)$/],
  [/^display$/, /^(?!flex$)/],
  [/^align-items$/, /^baseline$/],
  [/^text-align$/, /^(start|end|justify)$/],
  [/^overflow$/, /auto|scroll/],
  [/^font-weight$/, /^(lighter|bolder)$/],
  [/^flex$/, / /],
  [/^width$/, /^fit-content$/],
  [/^margin/, /^auto$/],
  // Colours that follow the theme. With a fallback, a whole background may.
  [/^(color|background-color|border-.*color)$/, /^var\(/],
  [/^background$/, /^var\([^,]+\)$/],
]
const isRefused = (property: string, value: string) =>
  REFUSED.some(([name, values]) => name.test(property) && (values?.test(value) ?? true))

const SIDES = ['top', 'right', 'bottom', 'left']
const sidesOf = (suffix = '') =>
  ({ '': SIDES, '-inline': ['left', 'right'], '-block': ['top', 'bottom'] })[suffix] ?? [suffix.slice(1)]

type Longhands = [property: string, value: string][]

function border(side: string, parts: string[]): Longhands {
  const width = parts.find(part => /^[\d.]/.test(part))
  const style = parts.find(part => /^(solid|dashed|none)$/.test(part))
  const colour = parts.find(part => part !== width && part !== style) ?? '#000000'
  const longhands = { width, style, color: style && colour }
  return Object.entries(longhands).flatMap(([name, value]) => (value ? [[`border${side}-${name}`, value]] : []))
}

function background(value: string): Longhands {
  const parts = list.space(value)
  if (parts.length === 1 && value.startsWith('var(')) return [['background', value]]
  const image = parts.filter(part => /^(url|[\w-]+-gradient)\(/.test(part))
  const colour = parts.filter(part => /^(#|rgba?\(|transparent$|silver$)/.test(part))
  const repeat = parts.filter(part => part === 'no-repeat')
  const [position, size] = parts
    .filter(part => ![...image, ...colour, ...repeat].includes(part))
    .join(' ')
    .split(' / ')
  return Object.entries({ color: colour[0], image: image[0], position, size, repeat: repeat[0] }).flatMap(
    ([name, value]) => (value ? [[`background-${name}`, value]] : []),
  )
}

/** Writes a shorthand out. */
function longhands({ prop, value }: { prop: string; value: string }): Longhands {
  if (value === 'unset') return [[prop, value]]
  if (prop === 'background') return background(value)
  const parts = list.space(value)
  const [, box, side] = prop.match(/^(margin|padding|border|inset)(-inline|-block|-top|-right|-bottom|-left)?$/) ?? []
  if (box === 'border') {
    return side ? sidesOf(side).flatMap(name => border(`-${name}`, parts)) : border('', parts)
  }
  if (box) {
    const [top = '', right = top, bottom = top, left = right] = parts
    const values: Record<string, string> = side
      ? Object.fromEntries(sidesOf(side).map((name, i) => [name, parts[i] ?? top]))
      : { top, right, bottom, left }
    return Object.entries(values).map(([name, value]) => [box === 'inset' ? name : `${box}-${name}`, value])
  }
  if (prop === 'transition') {
    const [property = '', duration = ''] = parts
    return [
      ['transition-property', property],
      ['transition-duration', duration],
    ]
  }
  return [[prop, value]]
}

const camelCase = (property: string) =>
  property.startsWith('--') ? property : property.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())

/** Lengths in rpx, colours and the like stay texts; pixels, parts of a hundred and milliseconds are numbers. */
function nativeValue(property: string, value: string): Value {
  if (property === 'font-family') {
    const families = list.comma(value).filter(family => !family.startsWith('var('))
    return families.length === 1 ? families[0]!.replace(/['"]/g, '') : families.join(', ')
  }
  const [, number, unit] = value.match(/^(-?[\d.]+)(px|%|vw|dvh|s)?$/) ?? []
  if (property.startsWith('--') || property === 'font-weight' || !number) return value.replace(/,\s*/g, ', ')
  return unit === 's' ? Number(number) * 1000 : Number(number)
}

/** Rules within rules are written out: every selector with the declarations of its own. */
function* flatRules(container: Container, around = ['']): Generator<{ selector: string; declarations: Declaration[] }> {
  for (const node of container.nodes ?? []) {
    if (node.type !== 'rule') continue
    const selectors = around.flatMap(outer =>
      node.selectors.map(inner => (inner.includes('&') ? inner.replace('&', outer) : `${outer} ${inner}`.trim())),
    )
    const declarations = node.nodes.filter(child => child.type === 'decl')
    for (const selector of selectors) yield { selector, declarations }
    yield* flatRules(node, selectors)
  }
}

/** A border without a colour is black there, also when its width and style stand apart. */
function withBorderColour(declarations: Declaration[]) {
  const has = (name: string) => declarations.some(({ prop, value }) => prop === name && value !== 'unset')
  const isColourless = has('border-width') && has('border-style') && !has('border-color')
  return isColourless ? [...declarations, { prop: 'border-color', value: '#000000', important: false }] : declarations
}

/** Adds the rules of a stylesheet to those of others, as the native renderer takes them. */
export function project(css: string, rules: Rules = {}): Rules {
  for (const { selector, declarations } of flatRules(postcss.parse(css))) {
    const parts = selector.match(SELECTOR)?.groups
    if (!parts) continue
    const { around = '', name = '', theme = '', pseudo = '' } = parts
    const properties = ((rules[name] ??= {})[around + theme] ??= {})
    for (const declaration of withBorderColour(declarations)) {
      for (const [property, text] of longhands(declaration)) {
        const value = text.replace(/\s+/g, ' ').trim()
        const key = `${declaration.important ? '!' : ''}${camelCase(property)}${pseudo}`
        if (property === 'all') {
          for (const other of Object.keys(properties)) if (other.endsWith(pseudo)) delete properties[other]
        } else if (value === 'unset') delete properties[key]
        else if (!isRefused(property, value)) properties[key] = nativeValue(property, value)
      }
    }
    if (!Object.keys(properties).length) delete rules[name][around + theme]
    if (!Object.keys(rules[name]).length) delete rules[name]
  }
  return rules
}

/** The fonts that a stylesheet declares. */
export function fontFaces(css: string) {
  const faces: Record<string, string>[] = []
  postcss.parse(css).walkAtRules('font-face', face => {
    const record: Record<string, string> = {}
    face.walkDecls(/^(font-family|src|font-display)$/, ({ prop, value }) => {
      record[camelCase(prop)] = String(nativeValue(prop, value.replace(/\s+/g, ' ')))
    })
    faces.push(record)
  })
  return faces
}

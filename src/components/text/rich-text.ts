import { h, type FunctionalComponent, type VNode } from 'vue'
import { parseHtml, type HtmlNode } from '@/host/drawing'

const tags = new Set(
  'b strong i em u s del ins br p div span font ul ol li small blockquote code h1 h2 h3 h4 h5 h6 sub sup'.split(' '),
)
/** Their content is no text for readers. */
const dropped = new Set(['script', 'style', 'template', 'iframe', 'object', 'svg', 'math'])
const styles = new Set(['color', 'font-size', 'font-weight', 'font-style', 'text-align', 'text-decoration'])

/** Values that could load something or reach beyond their property are left out. */
const isPlain = (value: string) => /^[\w\s#%.,()-]+$/.test(value) && !/url/i.test(value)

function styleOf({ style = '', color = '' }: Record<string, string>) {
  const declarations = [`color:${color}`, ...style.split(';')].map(line => line.split(':').map(part => part.trim()))
  return Object.fromEntries(
    declarations.filter(([name = '', value = '']) => styles.has(name.toLowerCase()) && isPlain(value)),
  )
}

/** A picture that comes safely and keeps to the width of its text. */
const picture = ({ src = '', alt = '' }: Record<string, string>) =>
  /^(https:\/)?\/[^\s"'<]+$/.test(src) ? h('img', { src, alt: alt.slice(0, 200), style: { maxWidth: '100%' } }) : ''

function draw(node: HtmlNode): VNode | string | (VNode | string)[] {
  if (typeof node === 'string') return node
  if (dropped.has(node.tag)) return ''
  if (node.tag === 'img') return picture(node.attributes)
  const children = node.children.flatMap(draw)
  return tags.has(node.tag) ? h(node.tag, { style: styleOf(node.attributes) }, children) : children
}

/** Markup of operators and pages with what a text needs: emphasis, colours, lines. Anything else shows as its text. */
export const RichText: FunctionalComponent<{ markup: string }> = ({ markup }) => parseHtml(markup).flatMap(draw)
RichText.props = ['markup']

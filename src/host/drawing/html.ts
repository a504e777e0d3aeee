/**
 * Turns markup into nested plain objects and strings: the parser builds a separate document, and a
 * recursive walk from its body copies text, local tag names and attributes.
 */
export interface HtmlElement {
  tag: string
  attributes: Record<string, string>
  children: HtmlNode[]
}

export type HtmlNode = HtmlElement | string

function toNodes(parent: Node): HtmlNode[] {
  return [...parent.childNodes].flatMap((node): HtmlNode[] => {
    if (node instanceof Text) return [node.data]
    // Comment nodes, for one, yield an empty list, which flatMap drops.
    if (!(node instanceof Element)) return []
    const attributes = Object.fromEntries([...node.attributes].map(({ name, value }) => [name, value]))
    return [{ tag: node.localName, attributes, children: toNodes(node) }]
  })
}

/** Reads markup into plain data. Nothing in it runs or loads. */
export const parseHtml = (markup: string) => toNodes(new DOMParser().parseFromString(markup, 'text/html').body)

import { parseHtml, type HtmlNode } from '@/host/drawing'

const BLOCKS = new Set(['p', 'div', 'li', 'br'])

const textOf = (node: HtmlNode): string =>
  typeof node === 'string' ? node : node.children.map(textOf).join('') + (BLOCKS.has(node.tag) ? '\n' : '')

/** What markup says, a line for each paragraph. */
export const plainText = (markup: string) => parseHtml(markup).map(textOf).join('').trim()

import type { Plugin as PostcssPlugin } from 'postcss'
import type { NodeTransform } from '@vue/compiler-core'

// 750rpx are the width of the app's frame; `--rpx` is one of them.
const toCalc = (text: string) => text.replace(/(-?(?:\d+\.?\d*|\.\d+))rpx\b/g, 'calc(var(--rpx) * $1)')

/** `24rpx` in stylesheets. */
export const rpxCss: PostcssPlugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (declaration.value.includes('rpx')) declaration.value = toCalc(declaration.value)
  },
}

/** `24rpx` in `style="..."` and in the string literals of `:style`. Lengths made at run time use `rpx()`. */
export const rpxTemplate: NodeTransform = node => {
  const convert = (expression: any): void => {
    if (typeof expression.content === 'string') expression.content = toCalc(expression.content)
    expression.children?.forEach((child: unknown, index: number) => {
      if (typeof child === 'string') expression.children[index] = toCalc(child)
      else if (child && typeof child === 'object') convert(child)
    })
  }
  if (node.type !== 1) return
  for (const prop of node.props) {
    if (prop.type === 7 && prop.arg && 'content' in prop.arg && prop.arg.content === 'style' && prop.exp) {
      convert(prop.exp)
    }
  }
}

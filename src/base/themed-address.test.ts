import { expect, it } from 'vitest'
import { appendThemeToUrl } from './themed-address'

it.each([
  ['https://a.test/x?theme=light&b=1#c', 'https://a.test/x?theme=dark&b=1#c'],
  ['/share/x', '/share/x?theme=dark'],
  ['/share/x?a=1#/b?c', '/share/x?a=1&theme=dark#/b?c'],
])('%s becomes %s', (address, themed) => expect(appendThemeToUrl(address, 'dark')).toBe(themed))

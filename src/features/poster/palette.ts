/** The colours of a poster: those of the chat, with a header of its own. */
const light = {
  page: '#f6f6f6',
  header: ['#ec7762', '#cf4630'],
  headerText: '#ffffff',
  quiet: '#6e6e6e',
  text: '#252525',
  own: '#c6503b',
  ownText: '#ffffff',
  peer: '#ffffff',
  outOfCharacter: '#e2e2e3',
  card: '#ffffff',
  plot: '#ececec',
  line: '#0000001a',
  quote: '#e6e6e6',
  accent: '#cf4630',
  worth: '#a35a00',
  gift: '#fde0d9',
  /** How strongly a card takes the colour of its present. */
  tint: '8c',
  synopsis: '/static/chat/artwords_synopsis.png',
  bar: '#ffffff',
  blank: '#e0e0e0',
}

export type Palette = typeof light

const dark: Palette = {
  page: '#19191f',
  header: ['#3a3340', '#26262c'],
  headerText: '#eeeeee',
  quiet: '#919191',
  text: '#eeeeee',
  own: '#ffbee0',
  ownText: '#26262c',
  peer: '#454954',
  outOfCharacter: '#303035',
  card: '#303035',
  plot: '#37383c',
  line: '#c8c8c826',
  quote: '#303035',
  accent: '#ffbee0',
  worth: '#f2d092',
  gift: '#573f3f',
  tint: '42',
  synopsis: '/static/chat/artwords_synopsis_dark.png',
  bar: '#19191f',
  blank: '#454954',
}

export const paletteOf = (isDark: boolean) => (isDark ? dark : light)

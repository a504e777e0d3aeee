/** The colours of dressed homes. They take the place of the theme's, so that posts and sections wear them too. */
type Colours = Record<
  | '--color-bg-primary'
  | '--color-bg-fifth'
  | '--color-special-2'
  | '--color-special-deep'
  | '--color-special-5'
  | '--color-link'
  | '--home-card'
  | '--home-glow',
  string
>

/**
 * The keys are what a theme may name as its `skinKey`; `satisfies` checks the entries yet keeps
 * those names as literal types. It demands only `--home-card` and `--home-glow` of each entry, so
 * a new skin must be checked by hand for the other six. `system` sets just the two and leaves the
 * rest to the app's theme. On the dark skins one accent serves as special-2, special-deep and
 * link; the light ones take a darker shade for the last two. Except in `rose`, the glow is
 * special-2 made translucent: in `galaxy` #c9b6ff is 201 182 255.
 */
export const homeSkins = {
  system: { '--home-card': 'var(--color-bg-second)', '--home-glow': 'transparent' },
  galaxy: {
    '--color-bg-primary': '#241e3c',
    '--color-bg-fifth': '#3a3158',
    '--color-special-2': '#c9b6ff',
    '--color-special-deep': '#c9b6ff',
    '--color-special-5': '#4a3f74',
    '--color-link': '#c9b6ff',
    '--home-card': '#2f2750',
    '--home-glow': 'rgb(201 182 255 / 24%)',
  },
  starlight: {
    '--color-bg-primary': '#f7f5ff',
    '--color-bg-fifth': '#ece8fb',
    '--color-special-2': '#7a6ad6',
    '--color-special-deep': '#6453c4',
    '--color-special-5': '#e2dcfa',
    '--color-link': '#6453c4',
    '--home-card': '#fff',
    '--home-glow': 'rgb(122 106 214 / 18%)',
  },
  ice: {
    '--color-bg-primary': '#f4fbff',
    '--color-bg-fifth': '#e3f2fd',
    '--color-special-2': '#3f8fcb',
    '--color-special-deep': '#2c78b2',
    '--color-special-5': '#d6ecfb',
    '--color-link': '#2c78b2',
    '--home-card': '#fff',
    '--home-glow': 'rgb(63 143 203 / 18%)',
  },
  cyber: {
    '--color-bg-primary': '#17122e',
    '--color-bg-fifth': '#2a2152',
    '--color-special-2': '#5fe9f0',
    '--color-special-deep': '#5fe9f0',
    '--color-special-5': '#2c3a66',
    '--color-link': '#5fe9f0',
    '--home-card': '#211a42',
    '--home-glow': 'rgb(95 233 240 / 30%)',
  },
  rose: {
    '--color-bg-primary': '#241420',
    '--color-bg-fifth': '#3e2234',
    '--color-special-2': '#f08aa0',
    '--color-special-deep': '#f08aa0',
    '--color-special-5': '#5a2c42',
    '--color-link': '#f08aa0',
    '--home-card': '#321b2b',
    '--home-glow': 'rgb(229 64 90 / 26%)',
  },
  flower: {
    '--color-bg-primary': '#fff9fb',
    '--color-bg-fifth': '#fdeef4',
    '--color-special-2': '#d9628f',
    '--color-special-deep': '#bf4374',
    '--color-special-5': '#fbdce8',
    '--color-link': '#bf4374',
    '--home-card': '#fff',
    '--home-glow': 'rgb(217 98 143 / 16%)',
  },
  silver: {
    '--color-bg-primary': '#f8f9fc',
    '--color-bg-fifth': '#e9ecf5',
    '--color-special-2': '#5f6f9e',
    '--color-special-deep': '#4d5c8a',
    '--color-special-5': '#dfe4f1',
    '--color-link': '#4d5c8a',
    '--home-card': '#fff',
    '--home-glow': 'rgb(95 111 158 / 16%)',
  },
  cloud: {
    '--color-bg-primary': '#1e2540',
    '--color-bg-fifth': '#313b62',
    '--color-special-2': '#8fe0e0',
    '--color-special-deep': '#8fe0e0',
    '--color-special-5': '#2f4a70',
    '--color-link': '#8fe0e0',
    '--home-card': '#283050',
    '--home-glow': 'rgb(143 224 224 / 22%)',
  },
  violet: {
    '--color-bg-primary': '#22123c',
    '--color-bg-fifth': '#3b2260',
    '--color-special-2': '#e0a6ff',
    '--color-special-deep': '#e0a6ff',
    '--color-special-5': '#532f80',
    '--color-link': '#e0a6ff',
    '--home-card': '#2d184d',
    '--home-glow': 'rgb(224 166 255 / 28%)',
  },
} satisfies Record<string, Colours | Pick<Colours, '--home-card' | '--home-glow'>>

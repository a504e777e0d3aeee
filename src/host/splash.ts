/** The splash screen of `index.html`, as long as it covers the pages. */
const find = () => document.querySelector('#splash:not(.closing)')

export const splash = {
  isShown: () => find() !== null,

  close() {
    const screen = find()
    // Without its styles the app can't be used: the splash screen offers a new start.
    if (!screen || screen.classList.contains('unstyled')) return
    screen.addEventListener('transitionend', () => screen.remove())
    screen.classList.add('closing')
    window.name = '' // the tries of this start: the next one counts anew
  },
}

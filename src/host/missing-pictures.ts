import { network } from './app'

/**
 * In a browser the app's own pictures come from as far away as any other. One that could not be had leaves its place
 * empty, and is asked for again once the network is back; `c-image` does so for those that it shows.
 */
const missing = new Set<HTMLImageElement>()

function onError({ target }: Event) {
  if (!(target instanceof HTMLImageElement) || target.matches('.c-image') || missing.has(target)) return
  if (!new URL(target.src, location.href).pathname.startsWith('/static/')) return
  missing.add(target)
  target.style.visibility = 'hidden'
  const show = () => {
    missing.delete(target)
    target.style.visibility = ''
  }
  target.addEventListener('load', show, { once: true })
}
addEventListener('error', onError, true)

network.onChange(({ isConnected }) => {
  if (!isConnected) return
  for (const image of missing) {
    if (image.isConnected) image.setAttribute('src', image.src)
    else missing.delete(image)
  }
})

import { onBackRequest } from '@/host/pages'

/** In set-up: back closes what is open before it leaves the page. */
export function closeOnBack(isOpen: () => boolean, close: () => void) {
  onBackRequest(() => {
    if (!isOpen()) return false
    close()
    return true
  })
}

import type { Link } from '@/api/records/common'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { navigateToH5 } from './hosted-pages'
import { normalizePagePath } from './interceptors'

/** The planet home reads it when it shows: a tab takes no query. */
export const PLANET_FEED_KEY = 'official-star-home-tab'
const PLANET_HOME = 'pages/star/star-home'

function openPage(url: string) {
  if (!url.startsWith('pages/')) return
  const feed = new URLSearchParams(url.split('?')[1]).get('tab')
  if (normalizePagePath(url) === PLANET_HOME && feed) storage.set(PLANET_FEED_KEY, feed)
  void pages.go('navigateTo', `/${url}`)
}

/** Follows a link that the operators have set, as on a banner: to a page of the app, of the web, or of their own site. */
export function openLink({ openType, linkUrl }: Partial<Link>) {
  if (!linkUrl) return
  if (openType === 1) openPage(linkUrl)
  if (openType === 2) void pages.open('pages/common/webview', { url: linkUrl })
  if (openType === 3) navigateToH5({ redirect: encodeURIComponent(linkUrl) })
}

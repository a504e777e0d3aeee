import { ref } from 'vue'
import type { Link } from '@/api/records/common'
import { pages, type Ways } from '@/host/pages'
import { navigateToH5 } from './hosted-pages'
import { normalizePagePath } from './interceptors'

/** The feed that a link leads to, until the planet home has turned to it: a tab takes no query. */
export const wantedFeed = ref('')
const PLANET_HOME = 'pages/star/star-home'

function openPage(url: string, own: Ways) {
  if (!url.startsWith('pages/')) return
  const feed = new URLSearchParams(url.split('?')[1]).get('tab')
  if (normalizePagePath(url) === PLANET_HOME && feed) wantedFeed.value = feed
  void own.go('navigateTo', `/${url}`)
}

/** Follows a link that the operators have set, as on a banner: to a page of the app, of the web, or of their own site. */
export function openLink({ openType, linkUrl }: Partial<Link>, own: Ways = pages) {
  if (!linkUrl) return
  if (openType === 1) openPage(linkUrl, own)
  if (openType === 2) void own.open('pages/common/webview', { url: linkUrl })
  if (openType === 3) navigateToH5({ redirect: encodeURIComponent(linkUrl) }, own)
}

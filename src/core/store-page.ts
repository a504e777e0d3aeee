import { $const } from '@/base/constants'
import { globalData } from '@/base/global-data'
import { openOutside } from '@/host/app'
import { toast } from '@/host/notices'

/** The app's page in the store that it came from; false when none is known. */
export function openStorePage(query = '') {
  const channel = (String(globalData.appInfo.channel ?? '') || 'default').toLowerCase()
  const link = $const.storeLinks[channel] ?? $const.storeLinks.default
  if (link) openOutside(link + query)
  else toast('无法打开应用商店')
  return !!link
}

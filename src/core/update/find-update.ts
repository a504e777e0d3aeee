import { commonApi } from '@/api'
import type { AppVersion } from '@/api/records/account'
import { ekuCommon } from '@/base/eku-common'
import { system } from '@/host/app'
import { storage } from '@/host/storage'

const APPLE = 2
const ANDROID = 1
const OFFERED_ON = 'last_update_modal_date'

/** Resource packages have versions of their own: installing one leaves the app's version as it was. */
function installedVersion({ isWgt }: AppVersion) {
  const { appVersion, appWgtVersion } = system()
  return isWgt ? appWgtVersion || appVersion : appVersion || appWgtVersion
}

/** The version that the back end offers, when it is another one than the installed. */
export async function findUpdate(): Promise<AppVersion | null> {
  const { data } = await commonApi.getLatestVersion({ appType: ekuCommon.isIos() ? APPLE : ANDROID })
  return data?.version && data.version !== installedVersion(data) ? data : null
}

const today = () => new Date().toDateString()
/** An optional version was shown: the app speaks of none again today. */
export const rememberOffer = () => storage.set(OFFERED_ON, today())
export const isDue = ({ forceUpdate }: AppVersion) => !!forceUpdate || storage.get(OFFERED_ON) !== today()

async function findDueUpdate() {
  const update = await findUpdate()
  return update && isDue(update) ? update : null
}

let asked: Promise<AppVersion | null> | undefined

/** The start-up asks beside everything else, so that the entry page need not wait. */
export const askForUpdate = () => void (asked = findDueUpdate().catch(() => null))

/** The answer to the start-up's question; a later entry page asks anew. */
export function takeUpdate() {
  const answer = asked ?? findDueUpdate().catch(() => null)
  asked = undefined
  return answer
}

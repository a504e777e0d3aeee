import {
  badgeApi,
  chatApi,
  commonApi,
  gameApi,
  immersionApi,
  kuolieApi,
  paymentApi,
  scriptApi,
  shieldApi,
  starApi,
  taskApi,
  titleApi,
  userApi,
} from '@/api'
import { uploadCos } from '@/api/upload'
import { $const } from '@/base/constants'
import { genTimeStr, getDayStr } from '@/base/dates'
import { ekuCommon } from '@/base/eku-common'
import { globalData } from '@/base/global-data'
import { cmpIds, genR2RSid } from '@/base/ids'
import { guid, uniqueId } from '@/base/random-ids'
import { getCompressedUrl } from '@/base/picture-address'
import { displayTime, readableTime } from '@/base/readable-time'
import { handleReplyContent, splitBracketEmoji } from '@/base/reply-parts'
import { debounce, throttle, throttle2, timeout, timeoutOrReject, timeoutOrResolve } from '@/base/timing'
import { clone, getStrWidth, getType, hideLongStr, level, parseObj, trim } from '@/base/values'
import { toPx, toRpx } from '@/host/layout'
import { toast } from '@/host/notices'
import { isCustomEmoji } from '@/messages/custom-emoji'
import { database } from '@/messaging/store/database'
import {
  getCollectionDisplayCover,
  getCollectionRawCover,
  getDefaultCollectionCover,
  isCollectionCoverAuditPending,
} from './collection-covers'
import { getclientInfoStr } from './device-info'
import { fontLoader } from './fonts/font-loader'
import { navigateToH5 } from './hosted-pages'
import { getLevelAllExperience, getLevelExperience, levelInfo } from './level-table'
import { suHolder, switchIMUser } from './messaging/user'
import { ps } from './navigation'
import { setChildState, setUiChildState } from './teen-mode'

/** What the user's reports tell about the device, as JSON. */
function getFeedBacksystemInfo() {
  const { deviceBrand, deviceModel, osName, osVersion, appVersion, wgtVersionCode } = globalData.systemInfo
  return JSON.stringify({
    brand: deviceBrand,
    model: deviceModel,
    platform: osName,
    system: `${osName} ${osVersion}`,
    version: appVersion,
    wgtVersionCode,
    networkType: globalData.networkType,
  })
}

/** "24rpx" and 24 are the same length. */
const lengthOf = (value: number | string) => Number(String(value).replace(/[a-z]/g, ''))

const ui = {
  toast: (text: string, ms?: number) => toast(text, { ms: ms || 1500 }),
  setChildState,
  setUiChildState,
}

const util = {
  suHolder,
  uniqueId,
  genVisitorId: () => uniqueId('visitor_'),
  delayMs: (ms: number) => timeout(ms / 1000),
  genTimeStr,
  switchIMUser,
  hideLongStr,
  handleReplyContent,
  splitBracketEmoji,
  getCompressedUrl,
}

/** The one handle through which pages and components reach the rest of the app. */
export const appServices = {
  commonApi,
  common: { getFeedBacksystemInfo },
  userApi,
  starApi,
  chatApi,
  kuolieApi,
  taskApi,
  paymentApi,
  gameApi,
  badgeApi,
  titleApi,
  immersionApi,
  scriptApi,
  shieldApi,
  database,
  ps,
  ui,
  util,
  uploadCos,
  throttle,
  throttle2,
  debounce,
  FontLoad_Font: fontLoader,
  trim,
  getType,
  parseObj,
  genR2RSid,
  displayTime,
  readableTime,
  statusBarHeight: () => globalData.systemInfo.statusBarHeight ?? 0,
  level,
  $const,
  isCustomEmoji,
  cmpIds,
  /** Where the choosers of pictures and roles leave their result; the names are also storage keys. */
  chooseAvaterHolder: { chooseImgResult: null as unknown },
  choosenRoleHodler: { value: null as unknown },
  getLevelExperience,
  getLevelAllExperience,
  ekuCommon,
  navigateToH5,
  clone,
  rpx2px: (value: number | string) => toPx(lengthOf(value)),
  px2Rxp: (value: number | string) => toRpx(lengthOf(value)),
  levelInfo,
  getDayStr: () => getDayStr(),
  getclientInfoStr,
  timeoutOrReject,
  timeoutOrResolve,
  timeout,
  guid,
  getStrWidth,
  getGiftImgUrl: (_gift: unknown, address: string) => address,
  getCollectionDisplayCover,
  getDefaultCollectionCover,
  getCollectionRawCover,
  isCollectionCoverAuditPending,
}

/*
 * Answers the app's general questions about settings, banners, its newest version, uploads and
 * logging off. The dictionary, banners and video limits are constants, the version is read from
 * the database, and the common configuration and upload credentials depend on who asks.
 */
import { systemRows } from '@/api/operations/system'
import type { AppVersion } from '@/api/records/account'
import { logOffClauses } from '../accounts/log-off-clauses'
import { teenMode } from '../accounts/teen-mode'
import { ResultCode } from '@/base/enums'
import { flag, whole } from '../arguments'
import { officialEmoji } from '../emoji/official-emoji'
import { banners } from './banners'
import { dictionary } from './dictionary'
import { answer, Refusal } from '../handler'
import { uploadCredentials } from '../media/object-store'

export const system = answer(systemRows, {
  getDict: () => dictionary,
  getGlobalDictAggregate: () => dictionary,

  // There may be no caller: spreading undefined then adds no fields of teenMode, and the rest is
  // still answered.
  getCommonConfig: (_, { caller }) => ({
    bannerList: banners,
    chatAvailable: true,
    hasNew: 0,
    areaAdminPermission: flag(caller?.isAreaAdmin),
    officialEmojiList: officialEmoji,
    ...(caller && teenMode(caller)),
    planetSwitchInfo: { showScore: false, showTime: false, showPostListPerf: true },
  }),

  getLatestVersion: ({ appType }, { database }) =>
    database.one<AppVersion>('select * from appVersions where appType = ?', whole(appType, 1)) ?? null,

  getUploadToken(_, { account, settings }) {
    // Visitors are refused before any credentials are made for them.
    if (account.isVisit) throw new Refusal('请先登录', ResultCode.NO_SUPPORT_VISIT)
    return uploadCredentials(settings, account.id)
  },

  queryLogoutDescriptions: () => logOffClauses,

  videoLimit: () => ({ videoSizeLimit: 20, videoDurationLimit: 60 }),
})

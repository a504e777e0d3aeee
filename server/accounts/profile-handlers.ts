import { profileRows } from '@/api/operations/profile'
import { DAY } from '@/base/durations'
import { flag, text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import { hobbies } from '../newbie/interests'
import { introduce } from '../newbie/reward'
import { closeWaiting } from '../payment/orders'
import { isGuardian, setPassword, teenMode } from './teen-mode'
import { userGuides } from './user-guides'

/** An account is asked for a rating once in this time, and never again once it has given one. */
const RATING_PAUSE = 30 * DAY

export const profile = answer(profileRows, {
  queryHobbyList: () => ({ dataList: hobbies }),
  saveGuideUserInfo: (introduction, { database, account }) => introduce(database, account.id, introduction),

  getUserGuideInfo: () => ({ dataList: userGuides }),

  getChildState: (_, { account }) => teenMode(account),

  verifydChildPsw: ({ adolescentPassword }, { database, account }) =>
    isGuardian(database, account, text(adolescentPassword)),

  setChildPsw: ({ adolescentPassword, oldPassword }, { database, account }) =>
    setPassword(database, account, text(adolescentPassword), text(oldPassword)),

  setChildModelState({ adolescentStatus, adolescentPassword }, { database, account }) {
    if (!account.adolescentPassword) throw new Refusal('请先设置密码')
    if (!isGuardian(database, account, text(adolescentPassword))) throw new Refusal('密码错误，请重新输入')
    database.run('update accounts set adolescentStatus = ? where id = ?', flag(adolescentStatus), account.id)
    if (flag(adolescentStatus)) closeWaiting(database, account.id)
  },

  finishPop: ({ adventureId }, { database, account }) =>
    void database.run('insert or ignore into seenGuides values (?, ?)', account.id, `pop-${text(adventureId, 50)}`),

  checkTriggeSecure: (_, { database, account }) => ({
    canShow: !database.one(
      'select 1 from ratingPrompts where userId = ? and (stars is not null or shownAt > ?)',
      account.id,
      Date.now() - RATING_PAUSE,
    ),
    delaySeconds: 3,
  }),

  appReviewReportShow: ({ triggerType }, { database, account }) =>
    database.insert('ratingPrompts', {
      userId: account.id,
      triggerType: whole(triggerType),
      shownAt: Date.now(),
    }),

  appReviewReportRating: ({ ratingStars }, { database, account }) =>
    void database.run('update ratingPrompts set stars = ? where userId = ?', whole(ratingStars, 1, 1, 5), account.id),
})

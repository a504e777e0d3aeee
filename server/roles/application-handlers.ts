import { catalogueRows } from '@/api/operations/catalogue'
import { roleApplicationRows } from '@/api/operations/role-applications'
import { DAY } from '@/base/durations'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { pageOf, whole } from '../arguments'
import type { Database } from '../database'
import { answer, Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { own } from '../own'
import {
  applicationRecord,
  DAILY_LIMIT,
  readApplication,
  REFUSED,
  WAITS,
  WITHDRAWN,
  type ApplicationRow,
} from './applications'
import { readOriginalCharacter, readShortApplication } from './one-page-applications'

const common =
  '请先确认角色库里没有同名同作品的角色，避免重复申请。\n请勿提交涉政、低俗或引导不良行为的角色。\n头像需清晰、正面，且不侵犯他人权益。'
const notes: Record<number, string> = {
  [ROLE_CREATE_TYPE.IP]: `${common}\n现有IP角色须出自已公开发表的作品，名称与原作一致。`,
  [ROLE_CREATE_TYPE.DERIVATIVE]: `${common}\n衍生角色须说明与原作的关系，并写清自己的设定。`,
  [ROLE_CREATE_TYPE.ORIGINAL]: `${common}\n原创角色须为本人原创，禁止搬运他人设定。`,
}

const askedToday = (database: Database, userId: string, type: number) =>
  database.one<{ count: number }>(
    'select count(*) as count from roleApplications where userId = ? and type = ? and createdAt > ?',
    userId,
    type,
    Date.now() - DAY,
  )!.count

const mine = (call: Call, id: unknown) =>
  own<ApplicationRow>(call, 'roleApplications', id, { column: 'userId', missing: '该申请不存在' })

function ask({ database, account }: Call, read: () => { type: number; body: string }) {
  const { type, body } = read()
  if (askedToday(database, account.id, type) >= DAILY_LIMIT) {
    throw new Refusal('今日可申请的角色已达上限，明天再来吧~')
  }
  const now = Date.now()
  database.insert('roleApplications', { id: recordId(), userId: account.id, type, body, sentAt: now, createdAt: now })
}

export const roleApplications = answer(roleApplicationRows, {
  createRoleConfigList: () => Object.entries(notes).map(([type, createNote]) => ({ type: Number(type), createNote })),

  createLimitInfo: ({ type }, { database, account }) => ({
    limitCount: DAILY_LIMIT,
    hasUserLimitCount: askedToday(database, account.id, whole(type, 1)),
  }),

  roleCreate: (args, call) => ask(call, () => readApplication(call, args)),

  roleCreateUpdate(args, call) {
    const { id, status, type } = mine(call, args.applyId)
    if (status !== REFUSED) throw new Refusal('该申请已不能修改')
    const sent = readApplication(call, args)
    if (sent.type !== type) throw new Refusal('申请内容有误')
    call.database.run(
      `update roleApplications set body = ?, status = ${WAITS}, sentAt = ? where id = ?`,
      sent.body,
      Date.now(),
      id,
    )
  },

  roleCreateCancel({ applyId }, call) {
    const { id, status } = mine(call, applyId)
    if (status !== WAITS) throw new Refusal('该申请已处理，不能撤销')
    call.database.run(`update roleApplications set status = ${WITHDRAWN} where id = ?`, id)
  },

  roleCreateDetail: ({ applyId }, call) => applicationRecord(call.database, mine(call, applyId)),

  queryRoleCreateList(args, { database, account }) {
    const rows = database.all<ApplicationRow>(
      'select * from roleApplications where userId = ? and type = ? order by createdAt desc',
      account.id,
      whole(args.type, 1),
    )
    const page = pageOf(rows, args)
    return { ...page, dataList: page.dataList.map(row => applicationRecord(database, row)) }
  },
})

/** The forms of a single page ask for less, and in other words. */
export const onePageApplications = answer(catalogueRows, {
  createRole: (args, call) => ask(call, () => readShortApplication(call, args)),
  createOCRole: (args, call) => ask(call, () => readOriginalCharacter(call, args)),
})

import type { RoleApplication } from '@/api/records/role-application'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { flag, text, whole } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { recordId, roleId as newRoleId } from '../ids'
import { isPicture } from '../media/pictures'
import { sendSystemNotice } from '../notices/system-notice'
import type { World } from '../world'
import { addToAccount, countRoles, ROLE_LIMIT } from './taking-on'

export const WAITS = 1
const APPROVED = 2
export const WITHDRAWN = 3
export const REFUSED = 4

/** New characters of each kind that an account may ask for in a day. */
export const DAILY_LIMIT = 3

const LONGEST_NAME = 12
const LONGEST = 300
/** What stands in lists that everybody sees is shorter. */
const longest: { [Field in keyof Body]?: number } = { category3Name: 50, age: 5, height: 5, weight: 5, gender: 2 }

type Body = Partial<
  NonNullable<RoleApplication['roleCommonApply']> &
    NonNullable<RoleApplication['roleOcApply']> &
    NonNullable<RoleApplication['roleDeriveApply']>
>

export interface ApplicationRow {
  id: string
  userId: string
  type: number
  body: string
  status: number
  roleId: string | null
  createdAt: number
}

const bodyKeys: Record<number, 'roleCommonApply' | 'roleOcApply' | 'roleDeriveApply'> = {
  [ROLE_CREATE_TYPE.IP]: 'roleCommonApply',
  [ROLE_CREATE_TYPE.ORIGINAL]: 'roleOcApply',
  [ROLE_CREATE_TYPE.DERIVATIVE]: 'roleDeriveApply',
}

/** What nobody may leave out, by kind; who describes a character says all of it. */
const character: (keyof Body)[] = [
  ...(['age', 'gender', 'height', 'appearanceFeatures', 'characterTraits'] as const),
  ...(['interestsHobbies', 'characterExperiences', 'worldviewDescription'] as const),
]
const required: Record<number, (keyof Body)[]> = {
  [ROLE_CREATE_TYPE.IP]: ['category3Name', 'descr', 'createReason'],
  [ROLE_CREATE_TYPE.ORIGINAL]: [...character, 'categoryId'],
  [ROLE_CREATE_TYPE.DERIVATIVE]: [...character, 'category3Name', 'createReason'],
}
const optional: (keyof Body)[] = ['weight', 'planetId', 'categoryId1', 'categoryId2', 'categoryId3']

const ORIGINAL_WORLD = `select 1 from categories where id = ? and level = 3 and type = ${ROLE_CREATE_TYPE.ORIGINAL}`

export function checkWorld(database: Database, categoryId: string) {
  if (!database.one(ORIGINAL_WORLD, categoryId)) throw new Refusal('请选择角色所属的世界')
}

/** The texts of an application, none of them missing or too long. */
export function readApplication(
  { database, settings }: Pick<World, 'database' | 'settings'>,
  args: Record<string, unknown>,
) {
  const type = whole(args.type)
  const key = bodyKeys[type]
  const sent = (key && args[key]) as Record<string, unknown> | undefined
  if (!sent || typeof sent !== 'object') throw new Refusal('申请内容有误')
  const body: Record<string, unknown> = {
    name: text(sent.name, LONGEST_NAME),
    headIcon: text(sent.headIcon),
    addToMyRole: flag(sent.addToMyRole),
    canBePlayedOthers: flag(sent.canBePlayedOthers),
  }
  if (!body.name || !isPicture(settings, String(body.headIcon))) throw new Refusal('请填写角色名称和头像')
  for (const field of [...required[type]!, ...optional]) body[field] = text(sent[field], longest[field] ?? LONGEST)
  if (required[type]!.some(field => !body[field])) throw new Refusal('申请内容不完整')
  if (type === ROLE_CREATE_TYPE.ORIGINAL) checkWorld(database, String(body.categoryId))
  return { type, body: JSON.stringify(body) }
}

export function applicationRecord(database: Database, { id, type, userId, body, status, roleId }: ApplicationRow) {
  const said = JSON.parse(body) as Body
  const shelf = database.one<{ id1: string; id2: string }>(
    `select area.id as id1, kind.id as id2 from categories as work
     join categories as kind on kind.id = work.parentId join categories as area on area.id = kind.parentId
     where work.id = ?`,
    said.categoryId ?? '',
  )
  const answer = { ...said, userId, applyStatus: status, roleId: roleId ?? '', ...(shelf && { category: shelf }) }
  return { applyId: id, type, userId, [bodyKeys[type]!]: answer } as unknown as RoleApplication
}

/** Of a category below the works: no chooser offers it. */
const UNNAMED = 4

/** Who names no work means that of the planet. Where it has none of this kind, the kind itself has to do. */
const unnamedWork = (database: Database, kindId: string, planetId = '') =>
  database.one<{ id: string }>(
    `select id from categories as work where parentId = ?1
       and (level = ${UNNAMED} or exists (select 1 from roles where categoryId = work.id and planetId = ?2))
     order by level limit 1`,
    kindId,
    planetId,
  )

/** Where the new character stands: beside the others of its work, which may be new too. */
function placeOf(database: Database, type: number, said: Body) {
  const shelf = database.one<{ id: string; parentId: string; name: string; icon: string }>(
    'select * from categories where level = 2 order by id = ? desc, parentId = ? desc, position limit 1',
    said.categoryId2 ?? '',
    said.categoryId1 ?? '',
  )!
  const workName = said.category3Name ?? ''
  // A new work may have come by the application of somebody else.
  const named = database.one<{ id: string }>(
    `select work.id from categories as work join categories as kind on kind.id = work.parentId
     where work.level = 3 and (work.id in (?1, ?2) or (?2 = '' and kind.parentId = ?3 and lower(work.name) = lower(?4)))
     order by work.id in (?1, ?2) desc, kind.id = ?5 desc limit 1`,
    said.categoryId3 ?? '',
    said.categoryId ?? '',
    shelf.parentId,
    workName,
    shelf.id,
  )
  const known = named ?? (workName ? undefined : unnamedWork(database, shelf.id, said.planetId))
  const home = database.one<{ planetId: string }>('select planetId from roles where categoryId = ?', known?.id ?? '')
  const chosen = database.one<{ id: string }>('select id from planets where id = ?', said.planetId ?? '')
  const newcomers = database.one<{ id: string }>('select id from planets where isNewUserPlanet')!
  const planetId = chosen?.id ?? home?.planetId ?? newcomers.id
  if (known) return { categoryId: known.id, planetId }
  const categoryId = recordId()
  database.run(
    `insert into categories (id, parentId, level, name, icon, type, position)
     select ?, ?, ?, ?, ?, ?, max(position) + 1 from categories`,
    categoryId,
    shelf.id,
    workName ? 3 : UNNAMED,
    workName || shelf.name,
    shelf.icon,
    type,
  )
  return { categoryId, planetId }
}

function bringIn(database: Database, { type, userId, body }: ApplicationRow) {
  const said = JSON.parse(body) as Body
  const { name, headIcon, age, gender, height, weight } = said
  const role = {
    id: newRoleId(),
    type,
    headIcon: headIcon!,
    createrUserId: userId,
    // Those of a published work are everybody's.
    canBePlayedOthers: type === ROLE_CREATE_TYPE.IP ? (1 as const) : flag(said.canBePlayedOthers),
    ...placeOf(database, type, said),
  }
  database.insert('roles', {
    ...role,
    name: name!,
    descr: said.descr || said.characterExperiences || '',
    createdAt: Date.now(),
    age: age ?? null,
    gender: gender ?? null,
    height: height ?? null,
    weight: weight ?? null,
    appearanceFeatures: said.appearanceFeatures ?? null,
    characterTraits: said.characterTraits ?? null,
    interestsHobbies: said.interestsHobbies ?? null,
    characterExperiences: said.characterExperiences ?? null,
  })
  database.insert('roleAvatars', { id: recordId(), roleId: role.id, headIconUrl: role.headIcon, position: 0 })
  // Who has no room for it finds it in the catalogue.
  if (said.addToMyRole && countRoles(database, userId) < ROLE_LIMIT) addToAccount(database, userId, role)
  return role.id
}

/** The operators' word on an application; whoever has sent it hears of it. */
export function decideApplication(world: Pick<World, 'database' | 'messaging'>, id: string, isGood: boolean) {
  const { database } = world
  const row = database.transaction(() => {
    const waiting = database.one<ApplicationRow>(
      `update roleApplications set status = ? where id = ? and status = ${WAITS} returning *`,
      isGood ? APPROVED : REFUSED,
      id,
    )
    if (waiting && isGood) {
      database.run('update roleApplications set roleId = ? where id = ?', bringIn(database, waiting), id)
    }
    return waiting
  })
  if (!row) return
  const { name } = JSON.parse(row.body) as Body
  const outcome = isGood ? '已通过审核，快去扮演吧~' : '未通过审核，可以在“我的申请”里修改后重新提交'
  sendSystemNotice(world, row.userId, '角色申请', `您申请的角色【${name}】${outcome}`)
}

/** Nobody sits in this office: what has waited long enough is approved. */
export function approveApplications(world: Pick<World, 'database' | 'messaging'>, waited: number) {
  const rows = world.database.all<{ id: string }>(
    `select id from roleApplications where status = ${WAITS} and sentAt <= ?`,
    Date.now() - waited,
  )
  for (const { id } of rows) decideApplication(world, id, true)
}

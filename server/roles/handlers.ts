import { userRoleRows } from '@/api/operations/user-roles'
import { DeletionStatus, ResultCode } from '@/base/enums'
import { flag, pageOf, text, texts, whole } from '../arguments'
import { declarationOf } from '../declarations/declarations'
import { followState } from '../friends/follows'
import { leaveAllGroups } from '../groups/leaving'
import { answer, Refusal } from '../handler'
import { counts } from '../homes/profile'
import { dayOf } from '../tasks/daily-tasks'
import { waitingAvatar } from './avatar-reviews'
import { labelNames, matchDegree } from './labels'
import { countRoles, ROLE_LIMIT, takeOn } from './taking-on'
import {
  homeItems,
  selectUserRoles,
  userRole,
  userRoleRecords,
  userRoleRow,
  userRolesById,
  wornItems,
  wornTitle,
  type UserRoleRow,
} from './user-roles'

/** Who asks wants to know which of the roles look for partners on the square. */
const FOR_SQUARE = 2

const PINNED_FIRST = 'order by pinnedAt desc, playedAt desc, userRoles.createdAt desc'

export const userRoles = answer(userRoleRows, {
  queryUserRoleIds: (_, { database, account }) =>
    selectUserRoles(database, `where userId = ? ${PINNED_FIRST}`, account.id).map(({ id }) => id),

  queryUserRoleList: (_, { database, account }) => ({
    dataList: userRoleRecords(
      database,
      selectUserRoles(database, `where userId = ? and not isHide ${PINNED_FIRST}`, account.id),
    ),
  }),

  queryUserRoleListV2(args, { database, account }) {
    let rows = selectUserRoles(database, `where userId = ? and not isHide ${PINNED_FIRST}`, account.id)
    if (whole(args.type) === 3) rows = rows.filter(({ id }) => id === text(args.myUserRoleId))

    // `getMyRoleList` asks here too: it wants the roles of a planet first, then those played last.
    const { planetId, isLastUserSort } = args as Record<string, unknown>
    const isHere = (role: UserRoleRow) => Number(role.planetId === planetId)
    if (flag(isLastUserSort)) {
      rows.sort((one, other) => isHere(other) - isHere(one) || (other.playedAt ?? 0) - (one.playedAt ?? 0))
    }
    const page = pageOf(rows, args)
    const dataList = userRoleRecords(database, page.dataList)
    if (whole(args.type) !== FOR_SQUARE) return { ...page, dataList }
    const declared = (id: string) => declarationOf(database, id, 'friends')?.content ?? ''
    return {
      ...page,
      dataList: dataList.map(role => {
        const declarationContent = declared(role.id)
        return { ...role, declarationContent, hasExpandDeclaration: flag(Boolean(declarationContent)) }
      }),
    }
  },

  setMyRoleTop({ type }, { database, roleId }) {
    const unpin = whole(type) === 1
    database.run('update userRoles set pinnedAt = ? where id = ?', unpin ? null : Date.now(), roleId)
  },

  selectRole: ({ roleId, historyHeadId, roleHeadEntrepotId }, { database, account }) =>
    takeOn(database, account, text(roleId), { libraryId: text(roleHeadEntrepotId), formerId: text(historyHeadId) }),

  queryUserRoleDetail({ id }, { database, caller }) {
    const role = userRole(database, text(id))
    if (!role) throw new Refusal('该角色不存在')
    if (role.isHide && role.userId !== caller?.id) throw new Refusal('该角色已被隐藏', ResultCode.HIDDEN_ROLE, role)
    return {
      ...role,
      reviewHeadIcon: role.userId === caller?.id ? waitingAvatar(database, role.id) : '',
      ...counts(database, role.id),
      ...followState(database, caller?.currentRoleId ?? '', role.id),
    }
  },

  queryDeriveCategoryInfo: ({ id }, { database }) =>
    database.one<{ id1: string; id3: string }>(
      `select shelf.parentId as id1, work.id as id3 from roles
       join categories as work on work.id = categoryId join categories as shelf on shelf.id = work.parentId
       where roles.id = ?`,
      text(id),
    ) ?? { id1: '', id3: '' },

  queryUserRoleBaseInfo({ id }, { database, account }) {
    const role = userRole(database, text(id))
    if (role?.userId !== account.id) throw new Refusal('该角色不存在')
    return { ...role, userTodayActivityNum: dayOf(database, role.id).score }
  },

  hideMyRole(_, call) {
    const { database, account, roleId } = call
    if (roleId === account.currentRoleId) throw new Refusal('当前角色不能删除')
    leaveAllGroups(call, [roleId])
    database.run('update userRoles set isHide = 1, pinnedAt = null where id = ?', roleId)
  },

  queryUserRoleInfo({ userRoleId }, { database, roleId }) {
    const role = userRoleRow(database, text(userRoleId))
    if (!role) throw new Refusal('该角色不存在')
    const work = database.one<{ planetName: string; ipName: string }>(
      `select planets.name as planetName, categories.name as ipName from roles
       join planets on planets.id = planetId join categories on categories.id = categoryId where roles.id = ?`,
      role.roleId,
    )!
    return {
      ...work,
      labelNames: labelNames(database, role),
      matchDegree: matchDegree(database, userRoleRow(database, roleId)!, role),
    }
  },

  getUserUsingItemList({ userRoleIds }, { database }) {
    const found = userRolesById(database, texts(userRoleIds))
    const worn = wornItems(database, [...found.keys()])
    return {
      dataList: [...found.values()].map(({ id, name, roleHeadIcon, pid }) => ({
        userRoleId: id,
        roleName: name,
        roleHeadIcon,
        pid,
        itemMap: worn.get(id)!,
        themeItemMap: homeItems(database, id),
        ...wornTitle(database, id),
        deletionStatus: DeletionStatus.NORMAL,
      })),
    }
  },

  selectCreateRoleLimitInfo: (_, { database, account }) => ({
    limitNum: ROLE_LIMIT,
    hasUsedNum: countRoles(database, account.id),
  }),
})

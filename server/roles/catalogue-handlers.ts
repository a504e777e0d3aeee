import { catalogueRows } from '@/api/operations/catalogue'
import type { FictionWork, RoleCategory, RoleType } from '@/api/records/role'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import { flag, pageOf, text, whole } from '../arguments'
import { catalogueRoles } from './catalogue'
import { answer, Refusal } from '../handler'
import { own } from '../own'
import { alignments } from './one-page-applications'
import { mayPlay } from './taking-on'

const kinds: RoleType[] = [
  {
    type: ROLE_CREATE_TYPE.IP,
    icon: '/content/planets/journey-to-the-west.png',
    roleTypeDesc: '现有IP',
    typeDesc: '出自小说、神话、戏剧等已有作品的角色',
    recommend: 1,
  },
  {
    type: ROLE_CREATE_TYPE.DERIVATIVE,
    icon: '/content/planets/wonderland.png',
    roleTypeDesc: 'IP衍生',
    typeDesc: '住在已有作品的世界里，故事由你来写',
    recommend: 0,
  },
  {
    type: ROLE_CREATE_TYPE.ORIGINAL,
    icon: '/content/planets/cloud-town.png',
    roleTypeDesc: '原创角色',
    typeDesc: '从名字到身世，全是你的想象',
    recommend: 0,
  },
]

/** An empty argument lets everything through. */
const FILTER = `
  ? in ('', area.id) and ? in ('', kind.id) and ? in ('', work.id) and ? in ('', planetId)
  and (instr(lower(roles.name), ?) or instr(lower(work.name), ?) or instr(lower(roles.descr), ?))`

export const catalogue = answer(catalogueRows, {
  queryRoleCategoryList: ({ level, parentId, type }, { database }) => ({
    dataList: database
      .all<Omit<RoleCategory, 'children'>>(
        `select id, name, type, icon from categories
         where level = ? and ? in ('', parentId) and ? in (0, type) order by position`,
        whole(level, 1),
        text(parentId),
        whole(type),
      )
      .map(category => ({ ...category, children: [] })),
  }),

  /** The areas, each with its works. */
  queryRoleLevel1AndLevel3(_, { database }) {
    const categories = database.all<Omit<RoleCategory, 'children'> & { area: string }>(
      `select work.id, work.name, work.type, work.icon, shelf.parentId as area
       from categories as work join categories as shelf on shelf.id = work.parentId
       where work.level = 3 order by work.position`,
    )
    const areas = database.all<Omit<RoleCategory, 'children'>>(
      'select id, name, type, icon from categories where level = 1 order by position',
    )
    return {
      dataList: areas.map(area => ({
        ...area,
        children: categories
          .filter(work => work.area === area.id)
          .map(({ area: _area, ...work }) => ({ ...work, children: [] })),
      })),
    }
  },

  queryRoleCategoryCollectionList: (args, { database }) =>
    pageOf(
      database.all<RoleCategory>(`select id, name, type, icon from categories where level = 3 order by position`),
      args,
    ),

  queryRoleListV2(args, { database, caller }) {
    const keywords = text(args.keywords, 50).toLowerCase()
    const roles = catalogueRoles(
      database,
      { viewer: caller?.id, name: keywords },
      FILTER,
      text(args.categoryId1),
      text(args.categoryId2),
      text(args.categoryCollectionId),
      text((args as Record<string, unknown>).planetId),
      keywords,
      keywords,
      keywords,
    )
    return pageOf(roles, args)
  },

  queryRoleTypeList: () => ({ dataList: kinds }),

  /** Works by a part of their name, with the shelves above them. */
  searchLevel3Category({ name }, { database }) {
    const keyword = text(name, 50).toLowerCase()
    const dataList = database.all<FictionWork>(
      `select work.id as id3, work.name as name3, kind.id as level2Id, kind.name as level2Name,
         area.id as level1Id, area.name as level1Name
       from categories as work join categories as kind on kind.id = work.parentId
       join categories as area on area.id = kind.parentId
       where work.level = 3 and area.type != ${ROLE_CREATE_TYPE.ORIGINAL} and ?1 != '' and instr(lower(work.name), ?1)
       order by lower(work.name) = ?1 desc, work.position limit 20`,
      keyword,
    )
    return { dataList }
  },

  findSameNamePageList(args, { database, caller }) {
    const name = text(args.keywords, 50).toLowerCase()
    const roles = catalogueRoles(database, { viewer: caller?.id, name }, 'instr(lower(roles.name), ?)', name)
    return pageOf(
      roles.filter(role => mayPlay(role, caller?.id)),
      args,
    )
  },

  /** Worlds that original characters live in. */
  queryOcRoleDetail: ({ categoryId2 }, { database }) => ({
    ocSecondList: database.all<{ categoryId: string; categoryName: string }>(
      `select id as categoryId, name as categoryName from categories
       where level = 3 and type = ${ROLE_CREATE_TYPE.ORIGINAL} and ? in ('', parentId) order by position`,
      text(categoryId2),
    ),
    politicalAffiliationList: alignments,
  }),

  queryRoleDetail({ id }, { database, caller }) {
    const [role] = catalogueRoles(database, { viewer: caller?.id }, 'roles.id = ?', text(id))
    if (!role) throw new Refusal('该角色不存在')
    return role
  },

  /** Teens may close theirs. */
  setRolePlaySwitch({ id, canBePlayedOthers }, call) {
    if (flag(canBePlayedOthers) && call.account.adolescentStatus === 1) throw new Refusal(teenRefusals.publishing)
    const role = own(call, 'roles', id, { column: 'createrUserId', missing: '只有角色的创建者可以设置' })
    call.database.run('update roles set canBePlayedOthers = ? where id = ?', flag(canBePlayedOthers), role.id)
  },
})

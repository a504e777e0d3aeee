import { catalogueRows } from '@/api/operations/catalogue'
import type { RoleCategory } from '@/api/records/role'
import { flag, pageOf, text, whole } from '../arguments'
import { catalogueRoles } from './catalogue'
import { answer, Refusal } from '../handler'
import { own } from '../own'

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

  queryRoleDetail({ id }, { database, caller }) {
    const [role] = catalogueRoles(database, { viewer: caller?.id }, 'roles.id = ?', text(id))
    if (!role) throw new Refusal('该角色不存在')
    return role
  },

  setRolePlaySwitch({ id, canBePlayedOthers }, call) {
    const role = own(call, 'roles', id, { column: 'createrUserId', missing: '只有角色的创建者可以设置' })
    call.database.run('update roles set canBePlayedOthers = ? where id = ?', flag(canBePlayedOthers), role.id)
  },
})

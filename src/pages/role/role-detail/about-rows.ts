import type { Role } from '@/api/records/role'
import { ROLE_CREATE_TYPE } from '@/base/enums'

export interface AboutRow {
  label: string
  value: string
  /** What kind of role it is, beside its name. */
  tag?: string
}

/** How the pages name roles that are no character of a published work. */
export const kindTags: Record<number, { text: string; picture: string }> = {
  [ROLE_CREATE_TYPE.ORIGINAL]: { text: 'OC原创', picture: '/static/role/oc_role-1.png' },
  [ROLE_CREATE_TYPE.DERIVATIVE]: { text: '衍生IP', picture: '/static/role/derivative_role.png' },
}

const genders: Record<string, string> = { M: '男', F: '女', NO: '其他' }

const profile: [label: string, key: keyof Role, unit?: string][] = [
  ['年龄', 'age', '岁'],
  ['性别', 'gender'],
  ['身高', 'height', 'CM'],
  ['体重', 'weight', 'KG'],
  ['角色外观特征', 'appearanceFeatures'],
  ['角色性格特质', 'characterTraits'],
  ['角色兴趣爱好', 'interestsHobbies'],
  ['角色经历', 'characterExperiences'],
]

const textOf = (value: unknown) => (value === undefined || value === null || value === '' ? '-' : String(value))

/** "170" is 170CM; "约170" already says all. */
const withUnit = (text: string, unit = '') => (/^\d+(\.\d+)?$/.test(text) ? text + unit : text)

const profileRows = (role: Partial<Role>) =>
  profile.map(([label, key, unit]) => {
    const text = textOf(role[key])
    return { label, value: key === 'gender' ? (genders[text] ?? text) : withUnit(text, unit) }
  })

export function aboutRows(role: Partial<Role>): AboutRow[] {
  const { type = 0, category } = role
  const name = { label: '角色名称', value: textOf(role.name), tag: kindTags[type]?.text }
  switch (type) {
    case ROLE_CREATE_TYPE.IP:
      return [
        name,
        { label: '所属分类', value: textOf(category?.name1) },
        { label: '所属星球', value: textOf(role.planet?.name) },
        { label: '所属作品', value: textOf(category?.name3) },
        { label: '角色简介', value: textOf(role.descr) },
      ]
    case ROLE_CREATE_TYPE.ORIGINAL:
      return [name, ...profileRows(role)]
    case ROLE_CREATE_TYPE.DERIVATIVE:
      return [name, { label: '所属作品', value: textOf(category?.name2) }, ...profileRows(role)]
    default:
      return [name]
  }
}

import type { RoleApplication } from '@/api/records/role-application'
import { ROLE_CREATE_TYPE } from '@/base/enums'

const { IP, ORIGINAL, DERIVATIVE } = ROLE_CREATE_TYPE
export type Kind = (typeof ROLE_CREATE_TYPE)[keyof typeof ROLE_CREATE_TYPE]

interface Named {
  id: string
  name: string
}

const emptyForm = () => ({
  avatar: '',
  name: '',
  /** The work as it was typed or picked; only a picked one has an id. */
  work: '',
  workId: '',
  /** Where characters derived from works live. */
  planetId: '',
  category: null as Named | null,
  category2: null as Named | null,
  intro: '',
  age: '',
  gender: '',
  height: '',
  weight: '',
  appearance: '',
  personality: '',
  hobbies: '',
  experience: '',
  worldview: '',
  worldviewDesc: '',
  reason: '',
  allowOthers: false,
  addToMyRole: false,
})
export type RoleForm = ReturnType<typeof emptyForm>
type TextField = { [Name in keyof RoleForm]: RoleForm[Name] extends string ? Name : never }[keyof RoleForm]
type FlagField = { [Name in keyof RoleForm]: RoleForm[Name] extends boolean ? Name : never }[keyof RoleForm]

type Control =
  | { control: 'long'; placeholder: string }
  | { control: 'number'; placeholder: string; unit: string }
  | { control: 'name' | 'avatar' | 'work' | 'gender' | 'worldview' }

/** A text of an application: what it is called, who is asked for it, and where it goes. */
type Field = Control & {
  field: TextField
  label: string
  kinds: Kind[]
  /** Its key in what is sent. */
  key: string
  isOptional?: true
}

const all: Kind[] = [IP, ORIGINAL, DERIVATIVE]
const characters: Kind[] = [ORIGINAL, DERIVATIVE]
const ofWorks: Kind[] = [IP, DERIVATIVE]
const long = (placeholder: string) => ({ control: 'long', placeholder }) as const
const number = (placeholder: string, unit: string) => ({ control: 'number', placeholder, unit }) as const

/** In the order in which they are asked for. */
const fields: Field[] = [
  { field: 'avatar', label: '角色头像', kinds: all, key: 'headIcon', control: 'avatar' },
  { field: 'name', label: '角色名称', kinds: all, key: 'name', control: 'name' },
  { field: 'work', label: '所属作品', kinds: ofWorks, key: 'category3Name', control: 'work' },
  {
    field: 'intro',
    label: '角色简介',
    kinds: [IP],
    key: 'descr',
    ...long('输入详细的角色介绍，可以有效提升审核通过机率噢~'),
  },
  { field: 'age', label: '年龄', kinds: characters, key: 'age', ...number('角色年龄', '岁') },
  { field: 'gender', label: '性别', kinds: characters, key: 'gender', control: 'gender' },
  { field: 'height', label: '身高', kinds: characters, key: 'height', ...number('请输入角色身高', 'cm') },
  {
    field: 'weight',
    label: '体重',
    kinds: characters,
    key: 'weight',
    isOptional: true,
    ...number('请输入角色体重', 'kg'),
  },
  {
    field: 'appearance',
    label: '角色外观特征',
    kinds: characters,
    key: 'appearanceFeatures',
    ...long('可描述：瞳色、发色、发型、猫耳/兽尾、服饰风格、标志性特征，等内容'),
  },
  {
    field: 'personality',
    label: '角色性格特质',
    kinds: characters,
    key: 'characterTraits',
    ...long('可描述：傲娇、温柔、腹黑、呆萌、高冷、热血、病娇、中二、元气、沉稳，等内容'),
  },
  {
    field: 'hobbies',
    label: '角色兴趣爱好',
    kinds: characters,
    key: 'interestsHobbies',
    ...long('可描述：喜欢做的事、热衷的领域、收集癖、口头禅、饮食习惯、休闲方式，等内容'),
  },
  {
    field: 'experience',
    label: '角色经历',
    kinds: characters,
    key: 'characterExperiences',
    ...long('可描述：过去的遭遇、重要转折、为何成为现在的Ta、藏在心底的故事，等内容'),
  },
  { field: 'worldview', label: '世界观设定', kinds: [ORIGINAL], key: 'categoryId', control: 'worldview' },
  {
    field: 'worldviewDesc',
    label: '世界观描述',
    kinds: characters,
    key: 'worldviewDescription',
    ...long('描述角色所处的世界背景、时代背景、社会环境等内容'),
  },
  {
    field: 'reason',
    label: '创建理由',
    kinds: ofWorks,
    key: 'createReason',
    ...long('输入详细的创建理由，可以有效提升审核通过机率噢~'),
  },
]

interface Flag {
  field: FlagField
  label: string
  kinds: Kind[]
  key: string
}
const flags: Flag[] = [
  { field: 'allowOthers', label: '允许其他用户扮演', kinds: characters, key: 'canBePlayedOthers' },
  { field: 'addToMyRole', label: '审核通过后，添加至我的角色', kinds: all, key: 'addToMyRole' },
]

const bodyKeys = { [IP]: 'roleCommonApply', [ORIGINAL]: 'roleOcApply', [DERIVATIVE]: 'roleDeriveApply' } as const

export const createForm = emptyForm
export const fieldsOf = (kind: Kind) => fields.filter(({ kinds }) => kinds.includes(kind))
export const flagsOf = (kind: Kind) => flags.filter(({ kinds }) => kinds.includes(kind))

const chosen = new Set<Control['control']>(['avatar', 'work', 'gender', 'worldview'])

/** What the user is to be told about the first field that lacks something. */
export function missing(form: RoleForm, kind: Kind) {
  for (const { field, label, control, isOptional } of fieldsOf(kind)) {
    if (!form[field] && !isOptional) return `${chosen.has(control) ? '请选择' : '请填写'}${label}`
    if (control === 'work' && !form.workId && !form.category?.id) return '请选择所属分类'
  }
  return ''
}

/** The application as the back end takes it. */
export function buildApplication(form: RoleForm, kind: Kind, userId: string) {
  const body: Record<string, unknown> = { userId, planetId: kind === DERIVATIVE ? form.planetId : '' }
  for (const { field, key } of fieldsOf(kind)) body[key] = form[field]
  for (const { field, key } of flagsOf(kind)) body[key] = form[field] ? 1 : 0
  if (kind !== ORIGINAL) Object.assign(body, { categoryId1: form.category?.id ?? '', categoryId3: form.workId })
  if (kind === IP) body.categoryId2 = form.category2?.id ?? ''
  return { type: kind, userId, [bodyKeys[kind]]: body }
}

/** The other way: an application that was sent, with where it stands. */
export function readApplication(application: RoleApplication, kind: Kind) {
  const body = application[bodyKeys[kind]] as Record<string, string | number> | undefined
  if (!body) return undefined
  const form = createForm()
  for (const { field, key } of fieldsOf(kind)) form[field] = String(body[key] ?? '')
  for (const { field, key } of flagsOf(kind)) form[field] = Number(body[key]) === 1
  form.workId = String(body.categoryId3 ?? '')
  if (body.categoryId1) form.category = { id: String(body.categoryId1), name: '' }
  if (body.categoryId2) form.category2 = { id: String(body.categoryId2), name: '' }
  return { form, status: Number(body.applyStatus ?? 0) }
}

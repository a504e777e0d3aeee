/*
 * Turns the loose arguments of a one-page form into the `type` and JSON `body` of an application
 * for a new role. Both readers go through `read`, which wants a picture as the face and a text
 * under each key it is given, and then check the ids against the database. An invalid application
 * ends in a `Refusal`, so a returned body has passed those checks. Nothing is stored here; the
 * database is only asked.
 */
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { flag, text } from '../arguments'
import { Refusal } from '../handler'
import { isPicture } from '../media/pictures'
import type { World } from '../world'
import { checkWorld } from './applications'

type Args = Record<string, unknown>
type Reader = Pick<World, 'database' | 'settings'>

/** What an original character stands for. */
export const alignments = [
  '守序善良',
  '中立善良',
  '混乱善良',
  '守序中立',
  '绝对中立',
  '混乱中立',
  '守序邪恶',
  '中立邪恶',
  '混乱邪恶',
].map((name, index) => ({ name, type: String(index + 1) }))

/** A face and these texts, none of them missing. */
function read({ settings }: Reader, args: Args, longest: Record<string, number>) {
  // The face is checked before the texts, so a form that lacks both is told about the picture
  // first.
  const said: Record<string, string> = { headIcon: text(args.headIcon) }
  if (!isPicture(settings, said.headIcon!)) throw new Refusal('请上传头像')
  for (const [key, length] of Object.entries(longest)) {
    said[key] = text(args[key], length)
    // An empty text counts as missing, so callers can use each key they listed without a fallback.
    if (!said[key]) throw new Refusal('申请内容不完整')
  }
  return said
}

/** A character of a published work, whose work is known by its kind alone. */
export function readShortApplication(world: Reader, args: Args) {
  const { database } = world
  const longest = { name: 20, planetId: 50, categoryId1: 50, categoryId2: 50, descr: 300, createReason: 200 }
  const said = read(world, args, longest)
  // The second category must be a child of the first; two ids that exist but don't belong together
  // are refused.
  const isThere =
    database.one('select 1 from categories where id = ? and parentId = ?', said.categoryId2!, said.categoryId1!) &&
    database.one('select 1 from planets where id = ?', said.planetId!)
  if (!isThere) throw new Refusal('申请内容有误')
  return { type: ROLE_CREATE_TYPE.IP, body: JSON.stringify({ ...said, addToMyRole: 0 }) }
}

/** An original character; what it is asked in detail is told in the words of the longer form. */
export function readOriginalCharacter(world: Reader, args: Args) {
  const short = 'race eyeColor hairColor personality flaws hobbies skills favoriteFoods constellation'.split(' ')
  const said = read(world, args, {
    name: 20,
    age: 5,
    categoryId: 50,
    politicalAffiliationId: 5,
    descr: 500,
    ...Object.fromEntries(short.map(key => [key, 50])),
  })
  checkWorld(world.database, said.categoryId!)
  // The form sends a position as text: "5" finds 绝对中立, while "0" and "10" find nothing and are
  // refused.
  const side = alignments.find(({ type }) => type === said.politicalAffiliationId)
  if (!side) throw new Refusal('请选择阵营倾向')
  const { name, headIcon, age, categoryId, descr } = said
  // Nine short answers are folded into three sentences: race 精灵, eyes 金 and hair 银 become
  // "种族：精灵，瞳色：金，发色：银". An unknown gender doesn't refuse the form but becomes "NO".
  const body = {
    name,
    headIcon,
    age,
    categoryId,
    addToMyRole: 0,
    canBePlayedOthers: flag(args.canBePlayedOthers),
    gender: ['M', 'F'].includes(text(args.gender)) ? args.gender : 'NO',
    appearanceFeatures: `种族：${said.race}，瞳色：${said.eyeColor}，发色：${said.hairColor}`,
    characterTraits: `${said.personality}；缺点：${said.flaws}；阵营倾向：${side.name}；星座：${said.constellation}`,
    interestsHobbies: `${said.hobbies}；擅长：${said.skills}；喜欢的食物：${said.favoriteFoods}`,
    characterExperiences: descr,
  }
  return { type: ROLE_CREATE_TYPE.ORIGINAL, body: JSON.stringify(body) }
}

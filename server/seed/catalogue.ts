/*
 * Fills the catalogue: planets, a tree of categories three levels deep (area, kind, work), and the
 * roles with their avatars. The shelves are walked from the top down, because each level needs the
 * id of the one above, and a work's planet is added before its roles. Cloud town follows with the
 * original characters and the role for playing oneself. Ids are derived from names, so other seeds
 * can compute them without a query.
 */
import { ROLE_CREATE_TYPE } from '@/base/enums'
import type { Database } from '../database'
import { accountId, recordId, roleId } from '../ids'
import { fourNovels } from './four-novels'
import { originalCharacters } from './original-characters'
import { strangeTales } from './strange-tales'
import { westernTales } from './western-tales'
import type { Work } from './work'

/**
 * A work's key serves as planet id, picture name and entry in the shelves; a shelf naming a key
 * that is missing here makes the seeding throw.
 */
const works: Record<string, Work> = { ...fourNovels, ...strangeTales, ...westernTales }

/** Area, kind, and the works of the kind. */
const shelves: [string, string, string[]][] = [
  ['国风古典', '四大名著', Object.keys(fourNovels)],
  ['国风古典', '志怪神魔', ['strange-tales', 'investiture']],
  ['国风古典', '民间传说', ['folk-tales']],
  ['异域奇谭', '奇境与谜案', ['wonderland', 'baker-street']],
  ['异域奇谭', '神话与戏剧', ['olympus', 'shakespeare']],
]

const cloudTown = {
  name: '云栖镇',
  descr: '云层歇脚的地方。没有剧本，也没有主角，每个搬进来的人都自带一段故事。',
  notice: '新来的邻居请到客栈领一盏灯。',
}

/** Seeded pictures and ids go by the name of what they show. */
export const picture = (folder: string, name: string) => `/content/${folder}/${name}.png`
export const portrait = (name: string) => `/content/portraits/${name}.webp`
export const planetId = (name: string) => recordId(`planet ${name}`)
export const catalogueRoleId = (character: string) => roleId(`role ${character}`)

/** So that a young world has roles that many have played and others that wait to be discovered. */
const earlierPlayers = (character: string) => 40 + (parseInt(recordId(`players ${character}`).slice(0, 8), 16) % 9_000)

export function seedCatalogue(database: Database) {
  const createdAt = Date.now()
  // One counter for planets and categories together. The first shelf uses 0 for the area, 1 for
  // the kind, 2 for the first planet and 3 for its work, so each table is ordered but has gaps.
  let position = 0

  const addPlanet = (name: string, planet: Work['planet']) =>
    database.insert('planets', {
      id: planetId(name),
      ...planet,
      icon: picture('planets', name),
      heat: earlierPlayers(name),
      position: position++,
    })

  // An area that stands on several shelves is asked for again each time. The id comes from level
  // and name, so the repeat is ignored and the first icon and position remain, while the returned
  // id still serves as parent.
  const addCategory = (level: number, name: string, type: number, parentId: string | null, emblem: string) => {
    const id = recordId(`category ${level} ${name}`)
    database.run(
      'insert or ignore into categories (id, parentId, level, name, icon, type, position) values (?, ?, ?, ?, ?, ?, ?)',
      id,
      parentId,
      level,
      name,
      picture('planets', emblem),
      type,
      position++,
    )
    return id
  }

  // `role` is spread last, so what it holds replaces the defaults: original characters bring their
  // own `type` that way.
  const addRole = (character: string, planet: string, categoryId: string, role: Record<string, string | number>) => {
    const id = catalogueRoleId(character)
    const headIcon = portrait(character)
    database.insert('roles', {
      id,
      type: ROLE_CREATE_TYPE.IP,
      headIcon,
      categoryId,
      planetId: planetId(planet),
      userCount: earlierPlayers(character),
      createdAt,
      ...role,
    })
    // The head icon is also the avatar at position 0. This `position` runs from 0 to 2 and hides
    // the counter outside.
    for (const [position, headIconUrl] of [
      headIcon,
      portrait(`${character}-2`),
      portrait(`${character}-3`),
    ].entries()) {
      database.insert('roleAvatars', {
        id: recordId(`avatar ${character} ${position}`),
        roleId: id,
        headIconUrl,
        position,
      })
    }
  }

  for (const [area, kind, names] of shelves) {
    const type = ROLE_CREATE_TYPE.IP
    const areaId = addCategory(1, area, type, null, names[0]!)
    const kindId = addCategory(2, kind, type, areaId, names[0]!)
    for (const name of names) {
      const { name: title, planet, characters } = works[name]!
      addPlanet(name, planet)
      const workId = addCategory(3, title, type, kindId, name)
      for (const [character, role] of Object.entries(characters)) addRole(character, name, workId, role)
    }
  }

  addPlanet('cloud-town', cloudTown)
  database.run('update planets set isNewUserPlanet = 1 where id = ?', planetId('cloud-town'))
  const type = ROLE_CREATE_TYPE.ORIGINAL
  const areaId = addCategory(1, 'OC', type, null, 'cloud-town')
  const kindId = addCategory(2, '原创世界', type, areaId, 'cloud-town')
  const workId = addCategory(3, '云栖镇', type, kindId, 'cloud-town')
  // `creator` is taken out because it is no column; it goes in as the account id in
  // `createrUserId`.
  for (const [character, { creator, ...role }] of Object.entries(originalCharacters)) {
    addRole(character, 'cloud-town', workId, { ...role, type, createrUserId: accountId(creator) })
  }
  addRole('myself', 'cloud-town', workId, {
    name: '我',
    descr: '不扮演谁，就是你自己。先四处走走，遇见喜欢的角色再上皮也不迟。',
    isNamedMyself: 1,
  })
}

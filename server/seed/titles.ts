/*
 * Stores the titles and hands them out to characters when the database is seeded. The first loop
 * writes each title, gives it to its listed wearers and sets it as the one they wear; the second
 * adds titles that some own without wearing them. Both derive a title's id from the same text
 * through recordId, so nothing is looked up in between. The roles that roleOf gives must be stored
 * beforehand, as wearing is written by an update.
 */
import type { Database } from '../database'
import { recordId } from '../ids'
import { picture } from './catalogue'

/** Titles by the names of their pictures: who wears them, how rare they are, and what they say. */
const titles: Record<string, [name: string, wearers: string, quality: number, description: string]> = {
  'new-star': ['新星', 'star-smith yingning', 1, '每颗星亮起来的第一晚，都有人正好抬头。'],
  moonlit: ['月下客', 'zhinu artemis', 2, '月亮升起来的时候，总能在老地方找到TA。'],
  swordsman: ['剑客', 'zhao-yun lin-chong', 2, '剑不出鞘，是给对面留一句台词。'],
  storyteller: ['说书人', 'watson dormouse', 2, '且听下回分解，下回一定有。'],
  'flower-fairy': ['百花仙', 'persephone lin-daiyu', 3, '走过的地方，第二天都会开花。'],
  scholar: ['探花郎', 'zhuge-liang ning-caichen', 2, '满腹文章，先写给你看。'],
  captain: ['船长', 'ferry-man odysseus', 2, '风往哪边吹不要紧，船听TA的。'],
  guardian: ['守护者', 'yang-jian hua-mulan', 3, '身后有人，所以不退。'],
  'night-watch': ['守夜人', 'lamp-keeper hades', 3, '天亮之前，灯不会灭。'],
  'cat-slave': ['猫奴', 'mycroft', 1, '家里真正做主的那位，有四只脚。'],
  gourmet: ['老饕', 'zhu-bajie sun-erniang', 1, '散伙可以，吃完这顿再说。'],
  musician: ['琴师', 'zhou-yu yan-qing', 2, '弹错一个音，必有人回头。'],
  detective: ['侦探', 'sherlock lestrade', 3, '真相只差一杯茶的工夫。'],
  queen: ['女王', 'queen-of-hearts queen-of-women', 4, '规则由TA定，皇冠由TA戴。'],
  emperor: ['帝王', 'cao-cao', 4, '天下尚未定，先陪我走完这场戏。'],
  demon: ['小魔王', 'red-boy', 2, '坏得有分寸，乖得有条件。'],
  angel: ['小天使', 'leizhenzi', 2, '翅膀是借的，心是自己的。'],
  soulmate: ['灵魂伴侣', 'juliet liang-shanbo', 4, '话只说了一半，另一半有人接。'],
  dreamer: ['造梦师', 'puck paper-crane', 3, '醒来之后，梦里的约定仍然算数。'],
  legend: ['传说', 'sun-wukong guan-yu', 5, '很多年以后，还有人讲起TA的名字。'],
}

/** What some have beside the one that they wear. */
const further: Record<string, string> = {
  'sun-wukong': 'guardian swordsman new-star',
  'lin-daiyu': 'moonlit new-star',
  sherlock: 'musician',
  'tang-sanzang': 'new-star',
}

export function seedTitles(database: Database, roleOf: (character: string) => { id: string }) {
  const own = (userRoleId: string, titleId: string) =>
    database.insert('ownedTitles', { userRoleId, titleId, gainedAt: Date.now() })
  for (const [key, [name, wearers, quality, description]] of Object.entries(titles)) {
    const id = recordId(`title ${key}`)
    database.insert('titles', { id, name, imageUrl: picture('titles', key), quality, description })
    for (const wearer of wearers.split(' ')) {
      own(roleOf(wearer).id, id)
      // Wearing is a field of the role, apart from the rows of ownership. A character listed under
      // two titles would own both and wear the later one.
      database.run('update userRoles set titleId = ? where id = ?', id, roleOf(wearer).id)
    }
  }
  for (const [character, keys] of Object.entries(further)) {
    // A key misspelt in the table would give an id that no title has. For sun-wukong this adds
    // three titles to legend, which he goes on wearing.
    for (const key of keys.split(' ')) own(roleOf(character).id, recordId(`title ${key}`))
  }
}

import type { Database } from '../database'
import { recordId } from '../ids'
import { picture } from './catalogue'

/** Titles by the names of their pictures, and who wears them. */
const titles: Record<string, [name: string, wearers: string]> = {
  'new-star': ['新星', 'star-smith yingning'],
  moonlit: ['月下客', 'zhinu artemis'],
  swordsman: ['剑客', 'zhao-yun lin-chong'],
  storyteller: ['说书人', 'watson dormouse'],
  'flower-fairy': ['百花仙', 'persephone lin-daiyu'],
  scholar: ['探花郎', 'zhuge-liang ning-caichen'],
  captain: ['船长', 'ferry-man odysseus'],
  guardian: ['守护者', 'yang-jian hua-mulan'],
  'night-watch': ['守夜人', 'lamp-keeper hades'],
  'cat-slave': ['猫奴', 'mycroft'],
  gourmet: ['老饕', 'zhu-bajie sun-erniang'],
  musician: ['琴师', 'zhou-yu yan-qing'],
  detective: ['侦探', 'sherlock lestrade'],
  queen: ['女王', 'queen-of-hearts queen-of-women'],
  emperor: ['帝王', 'cao-cao'],
  demon: ['小魔王', 'red-boy'],
  angel: ['小天使', 'leizhenzi'],
  soulmate: ['灵魂伴侣', 'juliet liang-shanbo'],
  dreamer: ['造梦师', 'puck paper-crane'],
  legend: ['传说', 'sun-wukong guan-yu'],
}

export function seedTitles(database: Database, roleOf: (character: string) => { id: string }) {
  for (const [key, [name, wearers]] of Object.entries(titles)) {
    const id = recordId(`title ${key}`)
    database.insert('titles', { id, name, imageUrl: picture('titles', key) })
    for (const wearer of wearers.split(' ')) {
      database.run('update userRoles set titleId = ? where id = ?', id, roleOf(wearer).id)
    }
  }
}

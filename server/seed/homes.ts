/*
 * Gives the seeded roles what their homes show: themes and greetings to wear, topics they like and
 * dislike, and the apprentices of a household. The tables name bare characters, and the roleOf
 * that is passed in turns each into the id of a role that somebody plays, so accounts and
 * residents must be seeded before. Times count back from a moment ten days ago, which keeps the
 * rows in the order of the tables.
 */
import { DAY } from '@/base/durations'
import { thankMaster } from '../apprenticeship/gains'
import type { Database } from '../database'
import { DISLIKED, LIKED } from '../homes/profile'
import { recordId } from '../ids'
import { apprenticeSign } from '../items/items'
import { apprenticeCards } from './goods'
import { dress } from './wardrobes'

type Role = (character: string) => { id: string }

/** The theme of a home, and who lives in one. */
const themed: Record<string, string> = {
  glass: 'star-smith cao-cao',
  overlay: 'paper-crane alice',
  banner: 'nezha mad-hatter',
  daylight: 'tang-sanzang zhinu',
  'daylight-ice': 'lamp-keeper bai-suzhen',
  'daylight-cyber': 'cheshire-cat moriarty',
  'daylight-rose': 'hades nie-xiaoqian',
  'daylight-flower': 'persephone jia-baoyu',
  spotlight: 'lin-daiyu ferry-man',
}

/** The animation that greets who comes to a home, and whose homes. */
const welcoming: Record<string, string> = { magpie: 'zhinu', cat: 'cheshire-cat', plants: 'persephone' }

/**
 * Topics are parted by the ASCII comma, so a topic can't contain one.
 */
const topics: Record<string, [liked: string, disliked: string]> = {
  'sun-wukong': ['齐天大圣,取经路上,蟠桃自由', '紧箍咒,白骨精'],
  'lin-daiyu': ['葬花吟,木石前盟', '冷场'],
  'tang-sanzang': ['师徒四人', '半夜打架'],
  persephone: ['冥府夫妇,春天,石榴', '迟到'],
  hades: ['冥府夫妇', ''],
  'lamp-keeper': ['灯塔,慢慢写', '催更'],
  'cheshire-cat': ['只剩一个笑', '闹钟,狗'],
  nezha: ['风火轮', '被说矮'],
}

/** Masters with their apprentices, the eldest first. */
const households: Record<string, string[]> = {
  'tang-sanzang': ['sun-wukong', 'zhu-bajie', 'sha-wujing'],
  'zhuge-liang': ['zhao-yun'],
  'bai-suzhen': ['xiaoqing'],
  'jiang-ziya': ['leizhenzi', 'tuxingsun'],
  'guan-yu': ['zhang-fei'],
  'granny-liu': ['qingwen', 'shi-xiangyun'],
  fahai: ['xu-xian'],
  athena: ['odysseus', 'hermes'],
  'mrs-hudson': ['lestrade'],
  'lu-zhishen': ['li-kui', 'yan-qing'],
  portia: ['romeo'],
}

export function seedHomes(database: Database, roleOf: Role) {
  const createdAt = Date.now() - 10 * DAY
  // Takes names parted by single spaces; a double space would yield an empty name, for which
  // roleOf finds nobody.
  const each = (characters: string, use: (id: string) => void) =>
    characters.split(' ').forEach(character => use(roleOf(character).id))

  for (const [theme, characters] of Object.entries(themed)) {
    each(characters, userRoleId => dress(database, userRoleId, `theme ${theme}`))
  }

  for (const [welcome, characters] of Object.entries(welcoming)) {
    each(characters, userRoleId => dress(database, userRoleId, `welcome ${welcome}`))
  }

  for (const [character, lists] of Object.entries(topics)) {
    const userRoleId = roleOf(character).id
    for (const [index, type] of [LIKED, DISLIKED].entries()) {
      // Splitting an empty list still yields one empty string; the filter drops it, so no blank
      // topic is stored.
      for (const [place, topic] of lists[index]!.split(',').filter(Boolean).entries()) {
        // One millisecond per place keeps the topics of a list in order when sorted by time.
        database.insert('topicPreferences', { userRoleId, type, topic, createdAt: createdAt + place })
      }
    }
  }

  for (const [index, [master, disciples]] of Object.entries(households).entries()) {
    for (const [place, disciple] of disciples.entries()) {
      const [masterId, discipleId] = [roleOf(master).id, roleOf(disciple).id]
      // Cards rotate with household and place: in the fourth household, index 3, the first
      // disciple brings card 3 and the second card 4 % 4 = 0.
      const { key, name, masterValue: worth } = apprenticeCards[(index + place) % apprenticeCards.length]!
      // Counted from ten days ago, so the eldest began 50 days ago, the next 49.
      const beginning = createdAt - (40 - place) * DAY
      database.insert('apprenticeships', {
        id: recordId(`apprenticeship ${disciple}`),
        masterId,
        discipleId,
        itemId: recordId(`item ${key}`),
        createdAt: beginning,
      })
      const picture = apprenticeSign({ resource: key })
      thankMaster(database, discipleId, masterId, { name, picture, count: 1, worth, createdAt: beginning })
    }
  }
}

/*
 * Seeds bonds between roles with their members, their events and the gifts exchanged within them.
 * Each bond is written before the rows that refer to it by id. Ages, gifts and amounts are
 * computed from the bond's index and the member's place, so the outcome is varied but the same for
 * each seeding, apart from the current time.
 */
import { DAY } from '@/base/durations'
import { GiveType } from '@/base/enums'
import type { Database } from '../database'
import { recordId } from '../ids'
import { gifts } from './goods'

/** The card that has bound them, who they are in the order of its places, their words, the bond's worth and its stars. */
const bonds: [card: string, characters: string, declaration: string, value: number, stars: number][] = [
  ['travel-mates', 'sun-wukong tang-sanzang', '八十一难都走过来了，不差这一程。', 880, 2],
  ['sworn', 'sun-wukong zhu-bajie tang-sanzang nezha', '有桃同吃，有难同当，有架俺老孙先上。', 640, 2],
  ['rivals', 'nezha sun-wukong', '蟠桃会那次不算，再来！', 520, 2],
  ['tea-circle', 'sun-wukong lin-daiyu mad-hatter cheshire-cat', '茶凉了就换一壶，话没说完谁也不许走。', 260, 1],
  ['neighbours', '12/sun-wukong sun-wukong', '镜子里那位，借个筋斗云？', 120, 0],
  ['confidants', 'sun-wukong yang-jian', '七十二变，变不出第二个懂我的人。', 90, 0],
  ['partners', 'sherlock watson', '案子归我，茶归你，功劳归苏格兰场。', 930, 3],
  ['destined', 'jia-baoyu lin-daiyu', '这个妹妹，我曾见过的。', 990, 3],
  ['lovers', 'hades persephone', '春天还你，冬天归我。', 820, 3],
  ['childhood', 'bai-suzhen xiaoqing', '一把伞，两条尾巴，五百年。', 560, 2],
  ['stars-apart', '05/lamp-keeper ferry-man', '你摆你的渡，我点我的灯。', 410, 1],
]

/** One that is over, and may still be tied again. */
const released: typeof bonds = [['acquaintance', 'persephone sun-wukong', '萍水相逢，借你一颗石榴。', 35, 0]]

export function seedBonds(database: Database, roleOf: (character: string) => { id: string }) {
  const now = Date.now()
  // Released bonds come after the standing ones, so an index from `bonds.length` on means that the
  // bond is over.
  for (const [index, [card, characters, declaration, bondValue, stars]] of [...bonds, ...released].entries()) {
    const roles = characters.split(' ').map(character => roleOf(character).id)
    // The characters are part of the id, so that one card can bind several groups.
    const id = recordId(`bond ${card} ${characters}`)
    // The first bond is 10 days old and each further one a week older. Gifts are at most 2 + index
    // + place days old, and with four members or fewer that is later than the forming.
    const createdAt = now - (10 + 7 * index) * DAY
    const releasedAt = index < bonds.length ? null : now - 2 * DAY
    // The first character named holds the card's item and also stands in the events.
    const sealed = { itemId: recordId(`item ${card}`), userRoleId: roles[0], declaration }
    database.insert('bonds', { id, ...sealed, bondValue, stars, createdAt, releasedAt })
    for (const [place, userRoleId] of roles.entries()) {
      database.insert('bondMembers', { bondId: id, userRoleId, position: place + 1 })
    }
    const event = { bondId: id, userRoleId: roles[0], stars: 0 }
    database.insert('bondEvents', { ...event, event: 'formed', createdAt })
    if (releasedAt) database.insert('bondEvents', { ...event, event: 'released', createdAt: releasedAt })

    for (const [place, userRoleIdFrom] of roles.entries()) {
      // For the second bond and its third member: gift (3 + 2) % 12 = 5, given 1 + (3 % 3) = 1
      // time. `gifts` needs at least twelve entries.
      const { key, friendship } = gifts[(3 * index + place) % 12]!
      const giftCount = 1 + ((index + place) % 3)
      const giftLogId = recordId(`given to ${id} ${place}`)
      database.insert('giftLogs', {
        id: giftLogId,
        userRoleIdFrom,
        userRoleIdTo: roles[(place + 1) % roles.length],
        giftId: recordId(`gift ${key}`),
        giftCount,
        giveType: GiveType.BOND_RELATION_GIFT,
        worth: friendship * giftCount,
        createdAt: now - (2 + index + place) * DAY,
      })
      // The bond's own value comes from the table above and isn't summed from these gifts.
      database.insert('bondGifts', { giftLogId, bondId: id, bondValue: friendship * giftCount })
    }
  }
}

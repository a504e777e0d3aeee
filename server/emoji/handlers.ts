/*
 * Answers with the fixed dictionary and official emoji, and keeps for each account the emoji it
 * used last and the pictures it collected. The collection is ordered by position, of which only
 * the comparison matters: adding counts down from the first, sorting numbers anew from 0, and
 * deleting leaves gaps. Emoji used are ordered by time, then by rowid.
 */
import { emojiRows } from '@/api/operations/emoji'
import type { CollectedEmoji } from '@/api/records/emoji'
import { text, texts } from '../arguments'
import type { Database } from '../database'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'
import { isPicture } from '../media/pictures'
import { dictionary } from '../system/dictionary'
import { officialEmoji } from './official-emoji'

const MOST_COLLECTED = 300

const collected = (database: Database, userId: string) =>
  database.all<CollectedEmoji & { position: number }>(
    'select id, emoji, position from collectedEmoji where userId = ? order by position',
    userId,
  )

export const emoji = answer(emojiRows, {
  getShuyuDic: () => ({ dataList: dictionary.termDictList }),

  // One call of batchAddOrUpdateUsedEmoji gives its rows the same usedAt; rowid then decides, so
  // the last of that call comes first.
  queryEmojiList: (_, { database, account }) => ({
    usedEmojiList: database.all<{ emojiId: string }>(
      'select emojiId from usedEmoji where userId = ? order by usedAt desc, rowid desc limit 20',
      account.id,
    ),
    emojiDetailList: officialEmoji,
  }),

  queryCollectEmojiList: (_, { database, account }) => ({
    collectEmojiList: collected(database, account.id).map(({ id, emoji }) => ({ id, emoji })),
    collectEmojiUpper: MOST_COLLECTED,
  }),

  /** The new ones come first, in the order given; what the account has already is left out. */
  addCollectEmoji({ emojis }, { database, account, settings }) {
    const known = collected(database, account.id)
    // A Set drops repeated addresses but keeps the order in which they were given.
    const addresses = new Set(texts(emojis, 50).filter(address => isPicture(settings, address)))
    for (const { emoji } of known) addresses.delete(emoji)
    // All or nothing: with 298 known, 2 new ones fit and 3 are refused together.
    if (known.length + addresses.size > MOST_COLLECTED) throw new Refusal(`最多收藏${MOST_COLLECTED}个表情`)
    // Makes room before the present first: if that is at 0 and 3 come in, they get -3, -2 and -1.
    // An empty collection counts as 0.
    const first = (known[0]?.position ?? 0) - addresses.size
    const dataList = [...addresses].map(emoji => ({ id: recordId(), emoji }))
    database.transaction(() => {
      for (const [index, entry] of dataList.entries()) {
        database.insert('collectedEmoji', { ...entry, userId: account.id, position: first + index })
      }
    })
    return { dataList }
  },

  /** The rest follows in the order it had. */
  batchSortCollectEmoji({ emojiIds }, { database, account, checked }) {
    checked(emojiIds)
    const wanted = texts(emojiIds)
    const known = collected(database, account.id).map(({ id }) => id)
    // Known ids c, a wanted from a, b, c give c, a, b, since a Set keeps the first place of a
    // repeated id. The filter also keeps out ids of other accounts, which the update below
    // wouldn't notice.
    const order = new Set([...wanted.filter(id => known.includes(id)), ...known])
    database.transaction(() => {
      for (const [position, id] of [...order].entries()) {
        database.run('update collectedEmoji set position = ? where id = ?', position, id)
      }
    })
  },

  batchDelCollectEmoji({ emojiIds }, { database, account, checked }) {
    checked(emojiIds)
    database.run(
      'delete from collectedEmoji where userId = ? and id in (select value from json_each(?))',
      account.id,
      JSON.stringify(texts(emojiIds)),
    )
  },

  batchAddOrUpdateUsedEmoji({ emojiIdList }, { database, account }) {
    const now = Date.now()
    // Anything but an array counts as empty, and entries after the twentieth are ignored.
    for (const used of Array.isArray(emojiIdList) ? emojiIdList.slice(0, 20) : []) {
      const emojiId = text(used?.emojiId, 50)
      if (officialEmoji.some(official => official.emojiId === emojiId)) {
        database.run('insert or replace into usedEmoji values (?, ?, ?)', account.id, emojiId, now)
      }
    }
  },
})

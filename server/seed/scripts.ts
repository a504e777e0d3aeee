/*
 * Turns script files into playable scripts with likes and comments. `seedScripts` cuts a file at
 * its `---` lines into head, lines and comments, has `readLines` turn the middle part into the
 * records that are stored as JSON, and gathers the rows of four tables before writing them.
 * Audience and age come from `dice` on the script's id, which rests on the file name. Roles must
 * exist before, as authors, speakers and likers are looked up among them.
 */
import type { ScriptLine } from '@/api/records/newbie'
import { HOUR } from '@/base/durations'
import { FromRoleType, LineKind } from '@/base/enums'
import type { Database, SqlValue } from '../database'
import { recordId } from '../ids'
import { portrait } from './catalogue'
import { dice, insertAll } from './rows'

/**
 * Scripts to play, each in a file of the name that its pictures have:
 *
 *     《Name》 @author 你=who is played #label
 *     What it is about.
 *     ---
 *     # what happens
 *     character what it says; "character-2" in another mood, and anybody without a portrait by name
 *     我 what the player says, 心 thinks, and 萤 what the mascot adds
 *     ? an answer to choose; the line after the last of them has to answer each
 *     = later (the scene changes)
 *     ---
 *     > commenter a comment, as below posts
 */
const files = import.meta.glob<string>('./scripts/*.txt', { query: '?raw', import: 'default', eager: true })

const kinds: Record<string, number> = {
  '#': LineKind.PLOT_NOTE,
  我: LineKind.PLAYER_MESSAGE,
  心: LineKind.PLAYER_BOX,
  萤: LineKind.MASCOT_BOX,
  '?': LineKind.PLAYER_OPTION,
}

type NameOf = (character: string) => string

/**
 * Goes through the entries in order, each a speaker, a space and the words. A speaker missing from
 * `kinds` is a character. An entry without a space, even a blank one, still becomes a line, with
 * no name and no words. `picture` and `nameOf` come from the caller, who knows the script's key
 * and the roles.
 */
export function readLines(text: string, picture: (scene: string) => string, player: string, nameOf: NameOf) {
  const lines: ScriptLine[] = []
  let scriptBg: string | undefined
  for (const entry of text.trim().split('\n')) {
    const [, speaker = '', dialogue = ''] = /^(\S+) (.*)$/.exec(entry) ?? []
    if (speaker === '=') {
      scriptBg = picture(dialogue)
      continue
    }
    const kind = kinds[speaker]
    // `puck-2` is split so that the name is looked up for `puck` while the portrait is that of
    // `puck-2`. A speaker with anything but small letters and hyphens before the digit does not
    // match; the name is then shown as written, without a portrait.
    const [, character = ''] = /^([a-z-]+?)(-\d)?$/.exec(speaker) ?? []
    const own = { characterName: player, characterAvatar: portrait('myself') }
    const others = character
      ? { characterName: nameOf(character), characterAvatar: portrait(speaker) }
      : { characterName: speaker }
    // Thoughts, the mascot's words and plot notes carry neither name nor portrait.
    const isPlayers = kind === LineKind.PLAYER_MESSAGE || kind === LineKind.PLAYER_OPTION
    lines.push({
      dialogue,
      isMyPerspective: kind ?? LineKind.NPC_MESSAGE,
      ...(isPlayers ? own : kind === undefined ? others : {}),
      ...(scriptBg && { scriptBg }),
    })
    // A change of scene belongs to the next line alone. Of two in a row the second wins, and one
    // at the very end is lost.
    scriptBg = undefined
  }
  return lines
}

export function seedScripts(database: Database, roleOf: (character: string) => { id: string; name: string }) {
  const now = Date.now()
  const everybody = database.all<{ id: string }>('select id from userRoles order by pid').map(({ id }) => id)
  const some = (count: number, start: number) =>
    Array.from({ length: count }, (_, index) => everybody[(start + index * 11) % everybody.length]!)
  // The order of these keys is the order of the inserts at the end, so `scripts` has to stay last.
  const rows: Record<'scripts' | 'scriptLikes' | 'scriptReplies' | 'scriptReplyMarks', Record<string, SqlValue>[]> = {
    scriptLikes: [],
    scriptReplyMarks: [],
    scriptReplies: [],
    scripts: [],
  }

  for (const [order, [file, text]] of Object.entries(files).entries()) {
    const key = /(\S+)\.txt/.exec(file.slice('./scripts/'.length))![1]!
    const [head = '', lines = '', said = ''] = text.split('\n---\n')
    const [title = '', ...descr] = head.split('\n')
    // The title must have a space after the played role, even without labels. If it does not fit
    // the pattern, name, author, role and labels are all empty.
    const [, name = '', author = '', playRole = '', labels = ''] = /^《(.*)》 @(\S+) 你=(\S+) (.*)$/.exec(title) ?? []
    const id = recordId(`script ${key}`)
    const chance = dice(id, 1000)
    const picture = (scene: string) => `/content/scripts/${key}-${scene}.webp`
    // In hours: the second file (order 1) with chance 345 is 20 + 31 + 5 = 56 hours old. The
    // chance adds less than the 31 hours between files, so their order holds. Comments and their
    // marks are dated up to `place + 3` hours later without a limit, so the youngest possible
    // script, at 20 hours, has room for 18 comments before a time passes now.
    const createdAt = Math.round(now - (20 + order * 31 + (chance % 20)) * HOUR)
    // Between 18 and 62 picks, the author not excluded. Steps of 11 through `everybody` must not
    // come round to the same role within that number, or it would like the script twice.
    const likers = some(18 + (chance % 45), chance)
    const comments = said.trim().split('\n').filter(Boolean)
    rows.scripts.push({
      id,
      name,
      playRole,
      createdAt,
      userRoleId: roleOf(author).id,
      descr: descr.join('\n'),
      cover: `/content/scripts/${key}.webp`,
      background: picture('place'),
      labels: JSON.stringify(labels.split(' ').map(label => label.slice(1))),
      lines: JSON.stringify(readLines(lines, picture, playRole, character => roleOf(character).name)),
      likeCount: likers.length,
      replyCount: comments.length,
    })
    for (const userRoleId of likers) rows.scriptLikes.push({ scriptId: id, userRoleId, createdAt: createdAt + HOUR })

    let thread = { id: '', speakers: [] as string[] }
    for (const [place, comment] of comments.entries()) {
      // Unlike below posts, there is no asterisk for speaking out of character: it would be taken
      // as part of the name.
      const [, arrows = '', character = '', content = ''] = /^(>+) (\S+) (.*)$/.exec(comment) ?? []
      const isAnswer = arrows.length > 1
      const replyId = recordId(`script reply ${id} ${place}`)
      const speaker = roleOf(character).id
      // Up to 11 picks for a comment that opens a thread, less the speaker; answers get none.
      const fans = isAnswer ? [] : some(dice(replyId, 12), chance + place).filter(fan => fan !== speaker)
      rows.scriptReplies.push({
        id: replyId,
        scriptId: id,
        content,
        threadId: isAnswer ? thread.id : null,
        userRoleId: speaker,
        toUserRoleId: isAnswer ? (thread.speakers.findLast(other => other !== speaker) ?? speaker) : null,
        roleType: FromRoleType.SKIN_ON,
        likeCount: fans.length,
        createdAt: createdAt + (place + 2) * HOUR,
      })
      if (isAnswer) thread.speakers.push(speaker)
      else thread = { id: replyId, speakers: [speaker] }
      for (const userRoleId of fans) {
        rows.scriptReplyMarks.push({ replyId, userRoleId, type: 1, createdAt: createdAt + (place + 3) * HOUR })
      }
    }
  }
  // Whatever is counted comes last and brings its counts, as with posts; threads count their own answers.
  database.run('pragma defer_foreign_keys = on')
  for (const [table, entries] of Object.entries(rows)) insertAll(database, table, entries)
}

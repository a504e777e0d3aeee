/*
 * Lets the two roles of a theater write, change and order the acts of their story, one editor at a
 * time. Starting an edit claims the theater through its editor column, heartbeats and changes keep
 * the claim alive, and completing it sets the column back to null. Adding, editing, deleting and
 * moving all pass through edited, which checks the claim, the friendship and that the peer has no
 * open proposal before it hands out the acts. Reading the list needs no claim.
 */
import { immersionRows } from '@/api/operations/immersion'
import { ActStatus, ResultCode } from '@/base/enums'
import { SceneEvent } from '@/messages/kinds/scenes'
import { pageOf, text } from '../arguments'
import { answer, Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { picture } from '../media/pictures'
import { keepPace } from '../moderation/pace'
import { checkFriends, tell } from './proposals'
import { actsOf, isEdited, mayEdit, storyFor, theaterFor, type TheaterArgs } from './theaters'

const MOST_ACTS = 100
const ENDED = '您停留的时间过长，请退出后重新进入。'

/** The acts of the theater for who is arranging them now. */
function edited(call: Call, args: TheaterArgs) {
  const { database, roleId } = call
  const theater = storyFor(call, args)
  if (!mayEdit(theater, roleId)) throw new Refusal(ENDED)
  checkFriends(database, roleId, theater.peer)
  // The next act will stand in the name of who has proposed it, as it was then.
  if (theater.proposedBy === theater.peer) throw new Refusal('对方已经发起，请先回应')
  // A change renews both times, a heartbeat only editorHeardAt. An editor who keeps the page open
  // without changing anything therefore still grows old by editorBusyAt.
  database.run('update theaters set editorHeardAt = ?1, editorBusyAt = ?1 where id = ?2', Date.now(), theater.id)
  return { id: theater.id, acts: actsOf(database, theater) }
}

function editedAct(call: Call, args: TheaterArgs, actId: unknown) {
  const { id, acts } = edited(call, args)
  call.checked(actId)
  // Looks among the acts of this theater alone, so the id of an act from another theater counts as
  // not found.
  const act = acts.find(act => act.id === text(actId))
  if (!act) throw new Refusal('该剧幕不存在')
  return { id, acts, act }
}

/** As typed: a narration may begin with a blank. */
function words(value: unknown, longest: number, name: string) {
  // Anything but a string becomes empty and is refused as missing.
  const typed = typeof value === 'string' ? value : ''
  if (!typed.trim()) throw new Refusal(`请输入剧幕${name}`)
  // Spreading counts code points, so an emoji that has a length of 2 counts as one character.
  if ([...typed].length > longest) throw new Refusal(`剧幕${name}不能超过${longest}字`)
  return typed
}

function contentOf({ settings }: Call, args: { title?: unknown; content?: unknown; backgroundImage?: unknown }) {
  // The picture is looked at first, so a request without picture and title is told about the
  // picture.
  const backgroundImage = picture(settings, args.backgroundImage)
  if (!backgroundImage) throw new Refusal('请上传剧幕背景图')
  return { title: words(args.title, 14, '标题'), content: words(args.content, 800, '旁白'), backgroundImage }
}

export const editing = answer(immersionRows, {
  startImmersionSceneEdit(args, call) {
    const { database, roleId } = call
    const theater = storyFor(call, args)
    checkFriends(database, roleId, theater.peer)
    const isOpen = isEdited(theater)
    // The holder of a claim may start again. That only renews the times, without a message to the
    // peer.
    if (isOpen && theater.editor !== roleId) throw new Refusal('对方正在编辑剧幕，请稍后再试')
    // Only a new claim sends the peer a message, so only a new claim is held to the pace.
    if (!isOpen) keepPace(call, call.account.id)
    // The claim and its message stand or fall together.
    database.transaction(() => {
      database.run(
        'update theaters set editor = ?1, editorHeardAt = ?2, editorBusyAt = ?2 where id = ?3',
        ...[roleId, Date.now(), theater.id],
      )
      if (!isOpen) tell(call, roleId, theater.peer, SceneEvent.EDITING)
    })
  },

  heartbeatImmersionSceneEdit(args, call) {
    const theater = storyFor(call, args, ResultCode.EDIT_ENDED)
    // The code of its own lets a client tell the end of editing from other refusals.
    if (!mayEdit(theater, call.roleId)) throw new Refusal(ENDED, ResultCode.EDIT_ENDED)
    call.database.run('update theaters set editorHeardAt = ? where id = ?', Date.now(), theater.id)
  },

  completeImmersionSceneEdit(args, call) {
    const theater = theaterFor(call, args)
    // Who has lost the claim to the other gets a quiet success. The new editor's claim stays, and
    // no message goes out.
    if (theater.editor !== call.roleId) return
    call.database.transaction(() => {
      call.database.run('update theaters set editor = null where id = ?', theater.id)
      tell(call, call.roleId, theater.peer, SceneEvent.EDITED)
    })
  },
})

export const acts = answer(immersionRows, {
  queryImmersionSceneList(args, call) {
    const acts = actsOf(call.database, storyFor(call, args))
    return pageOf(
      acts.map(({ id, orderIndex, status, title, content, backgroundImage }) => ({
        actId: id,
        orderIndex,
        status,
        title,
        content,
        backgroundImage,
        coverOverlay: status === ActStatus.ENDED,
      })),
      args,
    )
  },

  addImmersionScene(args, call) {
    const { id: theaterId, acts } = edited(call, args)
    if (acts.length >= MOST_ACTS) throw new Refusal(`一个故事最多${MOST_ACTS}幕`)
    // Goes on from the last place instead of the number of acts, because deleting leaves gaps:
    // with places 1, 2 and 4, counting would give 4 a second time. This needs the acts in order of
    // place.
    const place = (acts.at(-1)?.place ?? 0) + 1
    call.database.insert('acts', { id: recordId(), theaterId, place, ...contentOf(call, args) })
  },

  editImmersionScene(args, call) {
    const { act } = editedAct(call, args, args.actId)
    if (act.status !== ActStatus.WAITING) throw new Refusal('该剧幕已经开始，不能修改')
    const { title, content, backgroundImage } = contentOf(call, args)
    call.database.run(
      'update acts set title = ?, content = ?, backgroundImage = ? where id = ?',
      ...[title, content, backgroundImage, act.id],
    )
  },

  deleteImmersionScene(args, call) {
    const { act } = editedAct(call, args, args.actId)
    // Acts that have ended may be deleted, as may those still waiting.
    if (act.status === ActStatus.PLAYING) throw new Refusal('该剧幕正在进行，不能删除')
    call.database.run('delete from acts where id = ?', act.id)
  },

  /** In front of the target, or to the end without one; never in front of what has been played. */
  sortOrderImmersionScene(args, call) {
    const { acts, act } = editedAct(call, args, args.sourceActId)
    if (act.status !== ActStatus.WAITING) throw new Refusal('该剧幕已经开始，不能移动')
    // The moved act is taken out first, so the positions below already fit the list without it.
    const ids = acts.map(({ id }) => id).filter(id => id !== act.id)
    // Without a target, with an unknown one or with the act itself this is -1, which means the
    // end.
    const target = ids.indexOf(text(args.targetActId))
    // Acts that have begun stand in front, so their number is the first position open to a waiting
    // act.
    const first = acts.filter(({ status }) => status !== ActStatus.WAITING).length
    // With 一 ended, 二 playing and 三 and 四 waiting, moving 四 in front of 三 gives position 2 and the
    // order 一二四三. A target of 一 would be position 0 and is raised to 2.
    ids.splice(Math.max(first, target < 0 ? ids.length : target), 0, act.id)
    // Numbers all acts anew from 0, in one transaction so that no reader meets two acts in the
    // same place.
    call.database.transaction(() =>
      ids.forEach((id, place) => call.database.run('update acts set place = ? where id = ?', place, id)),
    )
  },
})

/*
 * Answers the operations that write, edit, move, recommend, pin, hide and delete posts. Creating
 * and editing share written(), which turns a draft into columns and refuses a bad one before
 * anything is stored; topics go into their own table afterwards. Acts of the author pass through
 * ownPost first, while moving asks for an area's admin and recommending for a post the caller may
 * read. Private posts are kept unpinned: hiding clears the pin, and pinning refuses them.
 */
import { postRows } from '@/api/operations/posts'
import { rolePostRows } from '@/api/operations/role-posts'
import type { Planet } from '@/api/records/planet'
import type { Post } from '@/api/records/post'
import { DAY } from '@/base/durations'
import { flag, text, texts, textUpTo, topicsIn, whole } from '../arguments'
import { collectionFor, lastPlace } from '../collections/collections'
import type { Database } from '../database'
import { answer, Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { isUploaded } from '../media/object-store'
import { checkMaySpeak } from '../moderation/mutes'
import { own } from '../own'
import { planet, postTypes } from '../planets/planets'
import { userRoleRow } from '../roles/user-roles'
import { count } from '../tasks/progress'
import { postToRead } from './detail'
import { roleIdsOf, setAddedMentions } from './mentions'
import { posts, type PostRow } from './posts'
import { keepingVersion, versionsOf } from './versions'

const LONGEST = 10_000
const MOST_PICTURES = 9
const MOST_PINNED = 3
/** So many accounts recommend a post, and it is one of the best. */
const ENOUGH = 5

/**
 * A listed type counts only if its code is above 0, so -1 is refused whether or not postTypes has
 * it.
 */
const isArea = (type: unknown) => postTypes.some(({ code }) => code > 0 && code === whole(type))

type Draft = Partial<Record<keyof Post, unknown>>

/** Roles write on the planet where they live; that of newcomers is everybody's. */
function checkHome(database: Database, userRoleId: string, { isNewUserPlanet, roleIds }: Planet) {
  // A planet's roleIds are compared with the roleId of the user role, not with the id of the user
  // role itself.
  if (isNewUserPlanet || roleIds.includes(userRoleRow(database, userRoleId)!.roleId)) return
  throw new Refusal('选择1个这颗星球的身份才能发帖哟')
}

/** The columns of a post as its author wrote it; an edited one may stay where it is. */
function written(call: Call, draft: Draft, edited?: PostRow) {
  const { database, roleId, settings, checked } = call
  checked(draft.postListId)
  const content = textUpTo(LONGEST, draft.content, '帖子')
  // What the post already holds passes without isUploaded, so an edit doesn't lose media kept
  // elsewhere. A new post has nothing of the kind.
  const known = edited ? [edited.video, edited.videoImg, ...(JSON.parse(edited.imgs) as string[])] : []
  const isOwn = (address: string) => known.includes(address) || isUploaded(settings, address)
  const [video = ''] = texts([draft.video]).filter(isOwn)
  const [videoImg = ''] = texts([draft.videoImg]).filter(isOwn)
  // Only a video that passed isOwn displaces the pictures. After a foreign one, video is '' and
  // the pictures stay.
  const imgs = video ? [] : texts(draft.imgs, MOST_PICTURES).filter(isOwn)
  if (!content && !video && !imgs.length) throw new Refusal('写点什么再发布吧')
  const home = planet(database, text(draft.planetId))
  if (!home) throw new Refusal('该星球不存在')
  // For a new post the left side is undefined, so the home is checked. An edit is checked only if
  // it changes the planet, and then for the role that wrote the post, not the one played now.
  if (edited?.planetId !== home.id) checkHome(database, edited?.userRoleId ?? roleId, home)
  if (!isArea(draft.type)) throw new Refusal('请选择分区')
  return {
    planetId: home.id,
    type: whole(draft.type),
    content,
    imgs: JSON.stringify(imgs),
    video,
    videoImg,
    duration: video ? whole(draft.duration, 0, 0, DAY) : 0,
    atUserRoleIdList: JSON.stringify(roleIdsOf(database, draft.atUserRoleIdList)),
    canCopy: flag(draft.canCopy),
    isPrivate: flag(draft.isPrivate),
    isApplyGood: flag(draft.isApplyGood),
    isSyncMy: flag(draft.isSyncMy ?? true),
    ...gathered(call, draft.postListId, edited),
  }
}

/** In which collection it stands. An edited post may stay in one that its author has left. */
function gathered({ database, roleId }: Call, postListId: unknown, edited?: PostRow) {
  // No columns at all means that editPost leaves both the collection and the place in it as they
  // are, and collectionFor isn't asked.
  if (edited?.postListId && text(postListId) === edited.postListId) return {}
  if (!text(postListId)) return { postListId: null }
  const { id } = collectionFor(database, edited?.userRoleId ?? roleId, postListId)
  return { postListId: id, listPlace: lastPlace(database, id) }
}

function setTopics({ database }: Call, postId: string, given: unknown) {
  // Replaces the whole list. The position keeps the author's order, which is also the order in
  // which versions are compared.
  database.run('delete from postTopics where postId = ?', postId)
  for (const [position, topic] of topicsIn(given).entries()) {
    database.insert('postTopics', { postId, position, topic })
  }
}

/**
 * Reads the post back through the eyes of the role that wrote it. The row must exist by then.
 */
const shown = ({ database }: Call, post: { id: string; userRoleId: string }) =>
  posts(database, post.userRoleId, 'where id = ?', post.id)[0]!

const ownPost = (call: Call, postId: unknown) => own<PostRow>(call, 'posts', postId, { missing: '帖子已被删除' })

export const postWriting = answer(postRows, {
  createPost(draft, call) {
    const id = recordId()
    const createdAt = Date.now()
    const post = { id, userRoleId: call.roleId, ...written(call, draft), createdAt, repliedAt: createdAt }
    call.database.insert('posts', post)
    setTopics(call, id, draft.topics)
    // Counted after the insert, so the new post is included: a role's first one is "number 1".
    const { posts } = call.database.one<{ posts: number }>(
      'select count(*) as posts from posts where userRoleId = ?',
      call.roleId,
    )!
    count(call, call.roleId, 'post', `number ${posts}`)
    return shown(call, post)
  },

  /** Its author stays, whichever role the account plays by now. */
  editPost({ postId, ...draft }, call) {
    const post = ownPost(call, postId)
    checkMaySpeak(call.database, post.userRoleId)
    // Runs before the transaction, so a refused draft leaves nothing half done. The keys become
    // column names in the update below; they are set by written() and not by the phone.
    const changes = { ...written(call, draft, post), editedAt: Date.now() }
    const edit = () => {
      // The array of assignments is joined by commas when put into the string, as in "type =
      // ?,content = ?", and the values follow in the same order of keys.
      call.database.run(
        `update posts set ${Object.keys(changes).map(column => `${column} = ?`)} where id = ?`,
        ...Object.values(changes),
        post.id,
      )
      if (changes.isPrivate) call.database.run('update posts set pinnedAt = null where id = ?', post.id)
      setTopics(call, post.id, draft.topics)
      setAddedMentions(call.database, post, changes)
    }
    // The new columns, topics, mentions and the kept version are stored together or not at all.
    call.database.transaction(() => keepingVersion(call.database, post.id, edit))
    return shown(call, post)
  },

  hasAreaAdminPermission: (_, { caller }) => flag(caller?.isAreaAdmin),

  changePostType({ postId, planetId, newType }, { database, account }) {
    if (!account.isAreaAdmin) throw new Refusal('您没有权限')
    if (!isArea(newType)) throw new Refusal('请选择转移后分区')
    // The conditions stand in the update itself. A missing post, another planet and a private post
    // all change no row and get the same refusal.
    const isMoved = database.run(
      'update posts set type = ? where id = ? and planetId = ? and not isPrivate',
      whole(newType),
      text(postId),
      text(planetId),
    )
    if (!isMoved) throw new Refusal('帖子已被删除')
  },

  /** An area's admin decides alone. */
  recommendGood({ postId }, call) {
    const { database, account } = call
    const post = postToRead(call, postId)
    // Still needed after postToRead, which lets authors read their own private posts.
    if (post.isPrivate) throw new Refusal('私密帖子无法推荐加精~')
    // Stored by account rather than by role, and a repeat is ignored.
    database.run('insert or ignore into recommendedPosts values (?, ?)', post.id, account.id)
    // The row just inserted counts too: with four others stored, this one makes five and the post
    // becomes one of the best. An admin's call skips the count.
    database.run(
      `update posts set isGood = 1 where id = ?1
         and (?2 or (select count(*) from recommendedPosts where postId = ?1) >= ${ENOUGH})`,
      post.id,
      account.isAreaAdmin,
    )
  },
})

export const ownPosts = answer(rolePostRows, {
  getUserRoleRecord({ postId }, call) {
    const post = ownPost(call, postId)
    // The version is spread last, so its old content, media and topics replace the present ones,
    // while everything else is shown as it is now.
    return { dataList: versionsOf(call.database, post.id).map(version => ({ ...shown(call, post), ...version })) }
  },

  deleteUserRolePostPrivate({ postId }, call) {
    call.database.run('delete from posts where id = ?', ownPost(call, postId).id)
  },

  setUserRolePostTop({ postId }, call) {
    const { database } = call
    const post = ownPost(call, postId)
    if (post.isPrivate) throw new Refusal('私密帖子仅自己可见噢~')
    // Counts the other pinned posts only, so pinning again works when all places are taken, and
    // ifnull keeps the time of the first pin. With three others pinned, 3 < 3 fails and no row
    // changes.
    const isPinned = database.run(
      `update posts set pinnedAt = ifnull(pinnedAt, ?1) where id = ?2
         and (select count(*) from posts where userRoleId = ?3 and pinnedAt is not null and id != ?2) < ${MOST_PINNED}`,
      Date.now(),
      post.id,
      post.userRoleId,
    )
    if (!isPinned) throw new Refusal('置顶已满，请取消之前的置顶')
  },
  cancelUserRolePostTop({ postId }, call) {
    call.database.run('update posts set pinnedAt = null where id = ?', ownPost(call, postId).id)
  },

  setUserRolePostPrivate({ postId }, call) {
    const post = ownPost(call, postId)
    call.database.run('update posts set isPrivate = 1, pinnedAt = null where id = ?', post.id)
    // post was read before the update, so the call gets the state before and the state after.
    setAddedMentions(call.database, post, { ...post, isPrivate: 1 })
  },
  cancelUserRolePostPrivate({ postId }, call) {
    const post = ownPost(call, postId)
    call.database.run('update posts set isPrivate = 0 where id = ?', post.id)
    setAddedMentions(call.database, post, { ...post, isPrivate: 0 })
  },
})

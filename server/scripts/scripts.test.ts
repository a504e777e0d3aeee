/*
 * Tests scripts through two phones, one signed in for the script's writer and one for its player:
 * saved progress, then comments with their marks, notices and deletion. One world serves all the
 * tests, so what a test changes is still there for the next. They therefore put back what others
 * rely on and compare counts with the number found at the start.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { planetRows } from '@/api/operations/planets'
import { scriptRows } from '@/api/operations/scripts'
import { seededRoleId } from '../seed'
import { recordId } from '../ids'
import { createTestWorld } from '../test-device'

// 孙悟空 has written a script; 林黛玉 plays it.
const wukong = seededRoleId('01/sun-wukong')
const daiyu = seededRoleId('02/lin-daiyu')
/**
 * Worked out from the script's name, so it equals the id of the seeded script without asking the
 * database.
 */
const storyId = recordId('script fire-mountain')

let world: ReturnType<typeof createTestWorld>
type Phone = Awaited<ReturnType<typeof world.logIn>>
/**
 * Both are undefined until `beforeAll` has run, hence the `!` where they are used.
 */
let [monkey, poet]: Phone[] = []
beforeAll(async () => {
  world = createTestWorld()
  monkey = await world.logIn('13800000001')
  poet = await world.logIn('13800000002')
})
afterAll(() => world.close())

/**
 * Asks as the poet unless told otherwise.
 */
const detail = async (phone = poet!, userRoleId = daiyu) =>
  (await phone.call(scriptRows.getStoryDetail, { storyId, userRoleId })).data

it('keeps how far an account has come, whichever of its characters goes on', async () => {
  const place = async (phone?: Phone, role?: string) => (await detail(phone, role)).stepNum
  const answerPositions = [3, 5]
  // The number of lines is read from the script, so the check on the far end holds when the seed's
  // text changes.
  const { length } = (await detail()).dialogueOptions
  await poet!.call(scriptRows.startStoryPlay, { storyId, stepNum: 7, answerPositions })
  // The poet's account is at step 7, while the monkey's, which hasn't played, is at 0: progress
  // isn't shared between accounts.
  expect([await place(), await place(monkey, wukong), (await detail()).answerPositions]).toEqual([
    7,
    0,
    answerPositions,
  ])
  // A step beyond the last line is saved as the last one and not refused.
  await poet!.call(scriptRows.startStoryPlay, { storyId, stepNum: 9999 })
  expect(await place()).toBe(length)

  const played = async () =>
    (await poet!.call(scriptRows.getStoryPlayedList, { pageNum: 1, pageSize: 18 })).data.dataList
  expect(await played()).toMatchObject([{ storyId, status: 2 }])
  // Taken offline directly in the database; the script stays in the played list with status 1 but
  // can't be played on.
  world.world.database.run('update scripts set isOnline = 0 where id = ?', storyId)
  expect(await played()).toMatchObject([{ storyId, status: 1 }])
  expect((await poet!.call(scriptRows.startStoryPlay, { storyId, stepNum: 1 })).message).toBe('剧本已下线')
  // Needed by the tests below, which comment on the same script.
  world.world.database.run('update scripts set isOnline = 1 where id = ?', storyId)
  await poet!.call(scriptRows.deleteStoryPlayRecord, { storyId })
  expect([await played(), await place()]).toEqual([[], 0])
})

it('lets a comment be marked by everybody and deleted by its writer alone, and tells whom it concerns', async () => {
  const comments = async (sortType: string, more = {}) => {
    const asked = { storyId, myUserRoleId: daiyu, level: 1, sortType, pageNum: 1, pageSize: 10, ...more }
    return (await poet!.call(scriptRows.getStoryCommentList, asked)).data.dataList
  }
  // Seeded comments may exist already, so later totals are compared with this number.
  const { totalReplyNum: before } = await detail()
  const say = (replyContent: string, replyId = '') =>
    poet!.call(scriptRows.commentStory, { storyId, userRoleId: daiyu, replyContent, replyId, roleType: 1 })
  const { id } = (await say('糕化了一半，甜得有点歪')).data
  // The poet answers its own comment, which gives the thread one entry to list, count and later
  // delete.
  await say('是我说的', id)
  await monkey!.call(scriptRows.thumblikeStoryReply, { userRoleId: wukong, replyId: id, type: 1 })

  // The monkey's like is counted, but `isLiked` is false because the poet is the one looking.
  expect((await comments('new'))[0]).toMatchObject({ id, replyCount: 1, replyLikeCount: 1, isLiked: false })
  // A single like isn't enough to lead by heat, which shows that the two orders differ.
  expect((await comments('heat'))[0]!.id).not.toBe(id)
  expect(await comments('new', { level: 2, replyId1: id })).toMatchObject([{ replyContent: '是我说的' }])
  // The total counts answers too: one comment and one answer make 2.
  expect((await detail()).totalReplyNum).toBe(before + 2)

  const notices = async (phone: Phone, userRoleId: string) =>
    (await phone.call(planetRows.queryStarMsgPageList, { userRoleId, msgType: '', pageNum: 1, pageSize: 2 })).data
      .dataList
  // Both comments reach the script's writer as type 2, and the mark reaches the commenter as type
  // 3. The empty object accepts any second notice.
  expect(await notices(monkey!, wukong)).toMatchObject([
    { type: 2, storyId },
    { type: 2, storyId, replyId: id },
  ])
  expect(await notices(poet!, daiyu)).toMatchObject([{ type: 3, storyId, replyId: id }, {}])

  // The poet's dislike leaves the like count at 1, since the like is the monkey's.
  await poet!.call(scriptRows.thumblikeStoryReply, { userRoleId: daiyu, replyId: id, type: 2 })
  expect((await comments('new'))[0]).toMatchObject({ replyLikeCount: 1, isDisliked: true })
  // Having written the script gives no right to delete a comment on it.
  expect((await monkey!.call(scriptRows.deleteStoryReply, { userRoleId: wukong, replyId: id })).code).not.toBe(200)
  await poet!.call(scriptRows.deleteStoryReply, { userRoleId: daiyu, replyId: id })
  // Deleting the comment takes its answer along, so the total falls by 2 to where it began.
  expect((await detail()).totalReplyNum).toBe(before)
})

it('takes no answer to a comment on another script', async () => {
  const { database } = world.world
  // Any other script will do, but it must be online, or the refusal would be about the script and
  // not the comment.
  const { id: elsewhere } = database.one<{ id: string }>('select id from scripts where id <> ? and isOnline', storyId)!
  const said = { userRoleId: daiyu, replyContent: '走错了戏台', roleType: 1 }
  const { id: replyId } = (await poet!.call(scriptRows.commentStory, { ...said, storyId })).data
  const answer = (storyId: string) => poet!.call(scriptRows.commentStory, { ...said, storyId, replyId })
  expect((await answer(elsewhere)).message).toBe('评论已被删除')
  // The same answer passes on the right script, which shows that only the mismatch was refused.
  expect((await answer(storyId)).code).toBe(200)
})

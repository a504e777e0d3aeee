/*
 * Exercises useEmoji against the real stores, with the back end, the picture picker and the upload
 * replaced by spies. One instance serves all tests, so state lives in the stores and carries over
 * unless it is set again. The cases cover looking up emoji codes, the recently used list, and the
 * collection with its sorting, deleting, adding and uploading.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { uploadCos } from '@/api/upload'
import type { OfficialEmoji } from '@/api/records/emoji'
import * as notices from '@/host/notices'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useUserEmojiStore } from '@/stores/user-emoji'
import { useEmoji } from './use-emoji'

const official = (id: string, fields: Partial<OfficialEmoji> = {}): OfficialEmoji => ({
  id,
  emojiId: id,
  shortName: `[${id}/]`,
  emoji: `https://host/${id}.png`,
  isDelete: 0,
  ...fields,
})
const collected = (...ids: string[]) => ids.map(id => ({ id, emoji: `/${id}.png` }))
/**
 * The answer stays in place until another call replaces it, because clearAllMocks forgets the
 * calls but not the answers.
 */
const answer = (
  method:
    'queryEmojiList' | 'queryCollectEmojiList' | 'addCollectEmoji' | 'batchSortCollectEmoji' | 'batchDelCollectEmoji',
  data: unknown,
) => vi.spyOn(chatApi, method).mockResolvedValue({ data } as never)

const emoji = useEmoji()
const ids = () => emoji.userCollectEmojiList.value.map(({ id }) => id)
beforeEach(() => vi.clearAllMocks())
// A filled collection lets the tests start without a read from the back end.
beforeEach(() => useUserEmojiStore().setUserEmojiList(collected('a', 'b', 'c')))

it('draws the codes of a text: the operator’s, also without brackets in their name, and the fixed ones', () => {
  useUserEmojiStore().setEmojiList([
    official('old', { isDelete: 1 }),
    official('old', { emoji: 'https://host/new.png' }),
    official('smile', { shortName: '微笑' }),
    official('broken', { emoji: 'no address' }),
  ])
  // The deleted 'old' must not hide the live entry of the same name. An address that is not one
  // gives undefined, just like an unknown code. map receives the function bare, so it may not
  // depend on this.
  expect(['[old/]', '[微笑]', '[强]', '[none/]', '[broken/]'].map(emoji.getEmojiUrl)).toEqual([
    'https://host/new.png',
    'https://host/smile.png',
    expect.stringMatching(/emoji_45@2x\.png$/),
    undefined,
    undefined,
  ])
})

it('asks the back end only where the configuration names no emoji, and keeps the five used last once each', async () => {
  const list = ['1', '2', '3', '4', '5', '6'].map(id => official(id))
  // Dropping the repeated 3 and the unlisted 9 leaves 3, 1, 2, 4, 5, 6, of which the first five
  // stay. Cutting to five before dropping 9 would leave only four.
  const used = ['3', '3', '9', '1', '2', '4', '5', '6'].map(emojiId => ({ emojiId }))
  const query = answer('queryEmojiList', { usedEmojiList: used, emojiDetailList: list })
  useCommonConfigsStore().setConfig({ officialEmojiList: [official('0')] })
  await emoji.getOfficialEmojiFromConfig()
  expect(query).not.toHaveBeenCalled()
  useCommonConfigsStore().setConfig({ officialEmojiList: [] })
  await emoji.getOfficialEmojiFromConfig()
  expect(emoji.lastUseEmojiList.value.map(({ id }) => id)).toEqual(['3', '1', '2', '4', '5'])
})

it('sorts, deletes and adds collected emoji', async () => {
  answer('batchSortCollectEmoji', null)
  answer('batchDelCollectEmoji', null)
  const add = answer('addCollectEmoji', { dataList: collected('new') })
  // 'gone' is not in the collection and is ignored; 'b' was not named and moves behind the sorted
  // ones.
  await emoji.onSortEmoji(['c', 'a', 'gone'])
  expect(ids()).toEqual(['c', 'a', 'b'])
  await emoji.onDeleteCollectEmoji(['a'])
  await emoji.addCollectEmoji('/new.png')
  // The address is already collected, so this second call must not reach the back end.
  await emoji.addCollectEmoji('/new.png')
  expect(ids()).toEqual(['new', 'c', 'b'])
  expect(add).toHaveBeenCalledOnce()
})

it('reads the collection anew with its limit', async () => {
  answer('queryCollectEmojiList', { collectEmojiList: collected('z'), collectEmojiUpper: 300 })
  // The stored list is returned although the back end would answer 'z'; only a forced refresh asks
  // it.
  expect(await emoji.getCollectEmojiList()).toEqual(collected('a', 'b', 'c'))
  expect(await emoji.getCollectEmojiList({ isForceRefresh: true })).toMatchObject({ collectEmojiUpper: 300 })
  expect(emoji.collectEmojiList.value).toEqual(collected('z'))
})

// With an empty store the list has to be read before adding, or the duplicate would go unnoticed.
it('knows a collected emoji before the list has been read', async () => {
  useUserEmojiStore().setUserEmojiList([])
  answer('queryCollectEmojiList', { collectEmojiList: collected('a') })
  const add = answer('addCollectEmoji', { dataList: [] })
  await emoji.addCollectEmoji('/a.png')
  expect(add).not.toHaveBeenCalled()
  expect(ids()).toEqual(['a'])
})

it('puts uploaded pictures in front, and says why there are none unless the user has backed out', async () => {
  const say = vi.spyOn(notices, 'toast')
  const pick = vi.spyOn(uploadCos, 'chooseMultImages').mockResolvedValue({ tempFiles: [{}, {}] } as never)
  const upload = vi.spyOn(uploadCos, 'uploadCosFromChooseMulti').mockResolvedValue(['/1.png', '/2.png'])
  const add = answer('addCollectEmoji', { dataList: collected('1', '2') })
  await emoji.onCameraImageAndUpload()
  expect(add).toHaveBeenCalledWith({ emojis: ['/1.png', '/2.png'] })
  expect(ids()).toEqual(['1', '2', 'a', 'b', 'c'])

  // Backing out is recognised in two forms, by code and by message. Both rejections are used up by
  // the next two calls, after which picking succeeds again.
  pick.mockRejectedValueOnce({ code: 12 }).mockRejectedValueOnce({ errMsg: 'chooseImage:fail cancel' })
  await emoji.onCameraImageAndUpload()
  await emoji.onCameraImageAndUpload()
  expect(say).not.toHaveBeenCalled()
  // Picking works this time and the upload fails, which is the case the user must be told about.
  upload.mockRejectedValueOnce({})
  await emoji.onCameraImageAndUpload()
  expect(say.mock.calls).toEqual([['上传表情失败']])
  // The one call is from the successful upload at the start; no failed attempt added anything.
  expect(add).toHaveBeenCalledOnce()
})

import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { uploadCos } from '@/api/upload'
import { noteTeenMode } from '@/core/teen-mode'
import { events } from '@/host/events'
import * as notices from '@/host/notices'
import { pages } from '@/host/pages'
import PosterBar from './poster-bar.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const upload = vi.spyOn(uploadCos, 'uploadCosTempFilePath')
const opened = vi.fn()
vi.spyOn(pages, 'here').mockReturnValue({ open: opened } as never)
const save = async (imagePath: string) => {
  events.emit('CHAT_MSG_POSTER_SAVE_SUCCESS', { imagePath })
  await flushPromises()
}

it('offers a saved picture for three seconds, counted anew with the next one', async () => {
  const bar = mount(PosterBar)
  await save('')
  expect(bar.text()).toBe('')
  await save('/1.png')
  await vi.advanceTimersByTimeAsync(2000)
  await save('/2.png')
  await vi.advanceTimersByTimeAsync(2000)
  expect(bar.text()).toContain('下载成功，请前往相册查看')
  await vi.advanceTimersByTimeAsync(1000)
  expect(bar.text()).toBe('')
})

it('posts it, or says why it can not', async () => {
  const bar = mount(PosterBar)
  const say = vi.spyOn(notices, 'toast')
  upload.mockResolvedValueOnce('https://host/p.png').mockRejectedValueOnce({ errMsg: 'upload:fail' })
  for (const path of ['/1.png', '/2.png']) {
    await save(path)
    await bar.get('button').trigger('click')
    await flushPromises()
    expect(bar.text()).toBe('')
  }
  expect(upload).toHaveBeenCalledWith(expect.objectContaining({ tempFilepath: '/1.png', path: 'temp' }))
  const post = { cardImage: 'https://host/p.png', fromMsgPoster: true, type: 3 }
  expect(opened.mock.calls).toEqual([['pages/star/star-publish', post]])
  expect(say.mock.calls).toEqual([['图片上传失败']])
})

it('offers teens no post', async () => {
  noteTeenMode({ adolescentStatus: 1 })
  const bar = mount(PosterBar)
  await save('/1.png')
  expect(bar.text()).toBe('下载成功，请前往相册查看')
})

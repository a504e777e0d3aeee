/*
 * Runs `savePicture` with the album, the notices and the download replaced, and checks what the
 * user is told. Each test starts from a picture that has no local copy and downloads well; a case
 * then changes one answer to reach another ending. The order matters: `beforeEach` sets the good
 * answers first, and `prepare` overrides them just before the call.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { openAppSettings } from '@/host/app'
import { HostError } from '@/host/error'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { saveToAlbum } from '@/host/media'
import { hideLoading, modal, toast } from '@/host/notices'
import { savePicture } from './save-picture'

// The module's other exports stay real; only the call that would open the settings is replaced.
vi.mock('@/host/app', async actual => ({ ...(await actual<object>()), openAppSettings: vi.fn() }))
vi.mock('@/host/media', () => ({ saveToAlbum: vi.fn() }))
vi.mock('@/host/notices', () => ({ toast: vi.fn(), modal: vi.fn(), showLoading: vi.fn(), hideLoading: vi.fn() }))

const address = 'https://m.test/a.png'
const denied = new HostError('saveToAlbum:fail auth deny', { denied: true })

beforeEach(() => {
  vi.clearAllMocks()
  // Giving the address back means that there is no copy, which sends `savePicture` on to the
  // download.
  vi.spyOn(mediaFileCache, 'get').mockImplementation(async url => url)
  vi.spyOn(http, 'download').mockResolvedValue({ status: 200, path: 'blob:downloaded' })
  vi.spyOn(files, 'remove').mockResolvedValue()
})

// The 404 is noticed by its empty path, not by its status. A rejected download ends the same way,
// since it is caught and leaves no file either.
it.each<[string, string, () => void]>([
  ['a picture of the web', '保存成功', () => {}],
  [
    'one that the server lacks',
    '下载图片失败',
    () => vi.mocked(http.download).mockResolvedValue({ status: 404, path: '' }),
  ],
  ['one without a network', '下载图片失败', () => vi.mocked(http.download).mockRejectedValue(new HostError('fail'))],
  ['one for a full phone', '保存失败', () => vi.mocked(saveToAlbum).mockRejectedValueOnce(new HostError('no space'))],
])('saving %s ends with %s', async (_, notice, prepare) => {
  prepare()
  await savePicture(address)
  expect(vi.mocked(toast).mock.calls).toEqual([[notice]])
  expect(hideLoading).toHaveBeenCalled()
})

// A `blob:` source is used directly. It must not be removed afterwards, because it belongs to the
// caller and wasn't downloaded here.
it('saves a file on the device as it is', async () => {
  await savePicture('blob:picked')
  expect(http.download).not.toHaveBeenCalled()
  expect(saveToAlbum).toHaveBeenCalledWith('blob:picked')
  expect(files.remove).not.toHaveBeenCalled()
})

// A denial leads to a question instead of a failure toast, and the settings open only if the user
// agrees.
it.each([true, false])('asks for the album when it may not write there: %s', async goes => {
  vi.mocked(saveToAlbum).mockRejectedValueOnce(denied)
  vi.mocked(modal).mockResolvedValueOnce(goes)
  await savePicture(address)
  expect(openAppSettings).toHaveBeenCalledTimes(goes ? 1 : 0)
  expect(toast).not.toHaveBeenCalled()
})

import { beforeEach, expect, it, vi } from 'vitest'
import { $const } from '@/base/constants'
import { files } from '@/host/files'
import { mediaFileCache } from '../media-cache/media-file-cache'
import { loadLottieAnimation, preloadLottieAnimations } from './lottie-loader'

const HOST = 'https://content.test'
/** Texts of the files by their last part. */
let stored: Record<string, string> = {}

beforeEach(() => {
  vi.clearAllMocks()
  stored = {}
  vi.spyOn($const, 'contentUrl', 'get').mockReturnValue(HOST as never)
  vi.spyOn(mediaFileCache, 'get').mockImplementation(async url => url.replace(`${HOST}/app/`, '_doc/'))
  vi.spyOn(mediaFileCache, 'invalidate').mockResolvedValue()
  vi.spyOn(files, 'read').mockImplementation(async path => stored[path] ?? '{"v":"5.12.2","layers":[]}')
})

it('reads an animation once and mends layers that a mask would break', async () => {
  const layer = (k: unknown, masksProperties?: unknown[]) => ({ masksProperties, ks: { s: { k } } })
  stored['_www/static/lottie/cat.json'] = JSON.stringify({
    v: '5',
    layers: [layer([0, 100, 100], [{}]), layer([0, 0, 100])],
    assets: [{ layers: [layer([{ s: [0, 5], e: [5, 0] }], [{}])] }, {}],
  })
  const names = ['cat.json', 'static/lottie/cat.json']
  const [one, other] = await Promise.all(names.map(loadLottieAnimation))
  expect(other).toBe(one)
  expect(files.read).toHaveBeenCalledTimes(1)
  const scales = [...one!.layers, ...one!.assets![0]!.layers!].map(({ ks }) => ks!.s!.k)
  expect(scales).toEqual([[0.01, 100, 100], [0, 0, 100], [{ s: [0.01, 5], e: [5, 0.01] }]])
})

it('downloads a damaged copy anew, and tries again later what has failed', async () => {
  stored['_doc/gift/rose.json'] = '<html>'
  vi.mocked(mediaFileCache.invalidate).mockImplementationOnce(async () => void delete stored['_doc/gift/rose.json'])
  expect(await loadLottieAnimation('gift/rose.json')).toHaveProperty('v')

  stored['_doc/gift/tulip.json'] = '{}'
  await expect(loadLottieAnimation('gift/tulip.json')).rejects.toThrow('OSS 动画 JSON 无效：tulip.json')
  vi.mocked(mediaFileCache.get).mockResolvedValueOnce(`${HOST}/app/gift/tulip.json`)
  await expect(loadLottieAnimation('gift/tulip.json')).rejects.toThrow('OSS 动画下载失败：tulip.json')
  stored = {}
  expect(await loadLottieAnimation('gift/tulip.json')).toHaveProperty('v')
})

it('reads everything ahead once, the guides first for new users, and goes on after failures', async () => {
  const read = vi.mocked(files.read)
  const answer = read.getMockImplementation()!
  read.mockImplementation(path => (path.endsWith('/role.json') ? Promise.reject(new Error('missing')) : answer(path)))
  const running = preloadLottieAnimations({ prioritizeNewUser: true })
  expect(preloadLottieAnimations()).toBe(running)
  const { loadedCount, totalCount, failedFiles } = await running
  expect([loadedCount, totalCount, failedFiles.map(file => file.fileName)]).toEqual([29, 30, ['role.json']])
  expect(read.mock.calls[0]).toEqual(['_www/static/lottie/page-click.json'])
  read.mockClear()
  expect(await loadLottieAnimation('page-click.json')).toHaveProperty('v')
  expect(read).not.toHaveBeenCalled()
})

/*
 * Drives the cached picture through a mounted `CImage`, with the cache's fetching, probing and
 * discarding and the file addresses replaced by spies. Retaining and releasing stay real, so
 * `held` shows which copies the cache must keep at that moment. The tests change the source, fail
 * the picture or switch the network, let the promises settle, and then compare the `src` with the
 * held copies.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { files } from '@/host/files'
import { standIn } from '@/host/stand-in'
import CImage from './c-image.vue'

const url = (name: string) => `https://m.test/${name}.gif`
const held = () => ['a', 'b', 'c'].filter(name => mediaFileCache.isRetained(url(name)))
/**
 * Answers of the cache by address; one without an entry gets a copy at once, such as `_doc/a` for
 * `a.gif`.
 */
let answers: Record<string, Promise<string>> = {}

beforeEach(() => {
  vi.clearAllMocks()
  answers = {}
  vi.spyOn(mediaFileCache, 'get').mockImplementation(url => answers[url] ?? Promise.resolve(`_doc/${url.at(-5)}`))
  vi.spyOn(mediaFileCache, 'probe').mockResolvedValue({ healthy: true, lossRate: 0 })
  vi.spyOn(mediaFileCache, 'invalidate').mockResolvedValue()
  vi.spyOn(files, 'url').mockImplementation(async path => `blob:${path}`)
})

/**
 * A timer runs after the promise callbacks that are already due, so a chain of resolved steps gets
 * through before the checks.
 */
const settle = () => new Promise(resolve => setTimeout(resolve))

it('shows and holds only the newest of quickly changing pictures, and nothing after its end', async () => {
  let late = (_path: string) => {}
  answers[url('a')] = new Promise(resolve => (late = resolve))
  const image = mount(CImage, { props: { src: url('a') } })
  await image.setProps({ src: url('b') })
  await settle()
  // The copy of `a` comes when `b` is already on screen. Its turn is over by then, so it is
  // neither shown nor retained.
  late('_doc/a')
  await settle()
  expect([image.attributes('src'), held()]).toEqual(['blob:_doc/b', ['b']])
  await image.setProps({ src: '/static/a.png' })
  await settle()
  expect([image.attributes('src'), held()]).toEqual(['/static/a.png', []])
  await image.setProps({ src: url('c') })
  await settle()
  image.unmount()
  await settle()
  expect(held()).toEqual([])
})

it('replaces a copy that does not show twice, then falls back on the address', async () => {
  const image = mount(CImage, { props: { src: url('a') } })
  await settle()
  // The copy must be free when it is thrown away.
  vi.mocked(mediaFileCache.invalidate).mockImplementation(async () => expect(held()).toEqual([]))
  const shown: unknown[] = []
  // The first two failures each discard the copy and fetch it again, here under the same path. The
  // third finds the repairs used up and shows the web address itself, with nothing held.
  for (let failure = 0; failure < 3; failure++) {
    await image.trigger('error')
    await settle()
    shown.push(image.attributes('src'))
  }
  expect(shown).toEqual(['blob:_doc/a', 'blob:_doc/a', url('a')])
  expect(mediaFileCache.invalidate).toHaveBeenCalledTimes(2)
  expect([image.emitted('error')?.length, held()]).toEqual([2, []])
})

it.each([
  [url('a'), 'blob:_doc/a'],
  ['/content/a.png', '/content/a.png'],
])('asks again for a picture that could not be had, once the network is back: %s', async (src, shown) => {
  // A cache that answers with the address itself has no copy. Nothing is held then, so the failure
  // puts the picture among those that wait for the network. The path of the second case begins
  // with `/` and waits in the same way, without the cache.
  answers[src] = Promise.resolve(src)
  const image = mount(CImage, { props: { src } })
  await settle()
  await image.trigger('error')
  expect(image.classes()).toContain('c-image--failed')
  delete answers[src]
  // Waiting pictures are asked for again only on a change that reports a connection.
  standIn.network('none')
  standIn.network('wifi')
  await expect.poll(() => image.classes()).not.toContain('c-image--failed')
  await expect.poll(() => image.attributes('src')).toBe(shown)
  image.unmount()
})

it('keeps the copy of the next picture when the last one fails meanwhile', async () => {
  const image = mount(CImage, { props: { src: url('a') } })
  await settle()
  answers[url('b')] = new Promise(resolve => setTimeout(resolve, 10, '_doc/b'))
  await image.setProps({ src: url('b') })
  // The source is `b` already, but the copy of `a` is still held while `b` takes its 10 ms. The
  // repair must see this difference and stop without starting a new turn, or the answer for `b`
  // would be dropped.
  await image.trigger('error')
  await answers[url('b')]
  await settle()
  expect(image.attributes('src')).toBe('blob:_doc/b')
  expect(mediaFileCache.invalidate).not.toHaveBeenCalled()
  image.unmount()
})

it('leaves a picture far below alone until the reader comes near', async () => {
  let tell = (_entries: object[]) => {}
  // Hands the component's listener to the test, which then says itself when the picture is near.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(listener: typeof tell) {
        tell = listener
      }
      observe() {}
      disconnect() {}
    },
  )
  const image = mount(CImage, { props: { src: url('a'), lazyLoad: true } })
  tell([{ isIntersecting: false }])
  await settle()
  expect(mediaFileCache.get).not.toHaveBeenCalled()
  tell([{ isIntersecting: true }])
  await settle()
  expect(image.attributes('src')).toBe('blob:_doc/a')
})

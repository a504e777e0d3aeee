import { expect, it, vi } from 'vitest'
import * as drawing from '@/host/drawing'
import { isSkinComplete } from './bubble-skins'

it('waits for all pictures of a bubble, and asks for them again after a lost network', async () => {
  let isOnline = false
  const load = vi.spyOn(drawing, 'loadPicture').mockImplementation(async source => {
    if (!isOnline && source.endsWith('_5.png')) throw new Error('offline')
    return {} as CanvasImageSource
  })
  const wear = async () => {
    isSkinComplete('AquaBow', false)
    await new Promise(done => setTimeout(done))
    return isSkinComplete('AquaBow', false)
  }
  expect(await wear()).toBe(false)
  await new Promise(done => setTimeout(done))
  isOnline = true
  expect(await wear()).toBe(true)
  const calls = load.mock.calls.length
  expect([await wear(), load.mock.calls.length]).toEqual([true, calls])
})

import sharp from 'sharp'
import { expect, it, vi } from 'vitest'
import * as drawing from '@/host/drawing'
import inks from './bubble-inks.json'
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

const luminance = (channels: number[]) =>
  channels
    .map(channel => channel / 255)
    .map(channel => (channel <= 0.03928 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4))
    .reduce((sum, channel, i) => sum + channel * [0.2126, 0.7152, 0.0722][i]!, 0)

it('writes legibly on every bubble, in character and out of it', async () => {
  const faint: string[] = []
  for (const [skin, colours] of Object.entries(inks)) {
    for (const set of ['bg', 'skinoff_bg']) {
      const { channels } = await sharp(`public/static/bubble/${skin}/bubble_${set}_0.png`).toColourspace('srgb').stats()
      const ground = luminance(channels.slice(0, 3).map(channel => channel.mean))
      for (const colour of colours) {
        const ink = luminance([1, 3, 5].map(i => parseInt(colour.slice(i, i + 2), 16)))
        const contrast = (Math.max(ground, ink) + 0.05) / (Math.min(ground, ink) + 0.05)
        if (contrast < 4.5) faint.push(`${skin} ${set} ${colour}: ${contrast.toFixed(2)}`)
      }
    }
  }
  expect(faint).toEqual([])
})

import { expect, it } from 'vitest'
import { next, noScene, storyButton, type Happening, type Scene } from './scene'

const play = (changed = {}) => ({ theaterCreateStatus: 1, totalActs: 2, fromEnableStatus: 1 as const, ...changed })
const told = (changed = {}, situation?: number): Happening => ({ type: 'told', play: play(changed), situation })
const after = (...happenings: Happening[]) =>
  happenings.reduce<ReturnType<typeof next>>(([scene], happening) => next(scene, happening), [noScene, []])
const calls = ([, effects]: ReturnType<typeof next>) =>
  effects.map(effect => (effect.type === 'call' ? effect.name : effect.type))

it.each([
  [{}, '开始', 'startStory'],
  [{ toStartStatus: 1 }, '同意开始', 'acceptStartStory'],
  [{ currentActIndex: 1 }, '下一幕', 'nextAct'],
  [{ currentActIndex: 1, toNextActStatus: 1 }, '进入下一幕', 'acceptNextAct'],
  [{ currentActIndex: 2 }, '结束', 'endStory'],
  [{ currentActIndex: 2, toEndStatus: 1 }, '同意结束', 'acceptEndStory'],
  [{ currentActIndex: 1, toStartStatus: 1 }, '下一幕', 'nextAct'],
])('with %o the story button reads %s', (changed, label, call) => {
  expect(storyButton(after(told(changed))[0].play).label).toBe(label)
  expect(calls(after(told(changed), { type: 'story' }))).toEqual([call])
})

it('asks what the other one proposes, until it is answered, withdrawn or too late', () => {
  const asked = told({ toStartStatus: 1 }, 6)
  expect(after(asked)[0].question).toBe('start')
  expect(calls(after(asked, { type: 'agree' }))).toEqual(['acceptStartStory'])
  expect(calls(after(asked, { type: 'refuse' }))).toEqual(['refuseStartStory'])
  for (const end of ['agree', 'refuse', 'timeUp'] as const) {
    const [scene] = after(asked, { type: end })
    expect(scene.question).toBeUndefined()
    expect(calls(next(scene, { type: 'agree' }))).toEqual([])
  }
  expect(after(asked, told())[0].question).toBeUndefined()
  expect(storyButton(after(asked, { type: 'timeUp' })[0].play).label).toBe('同意开始')
})

it('enters the scene with who agrees to play, not with who agrees to end', () => {
  const outside = { fromEnableStatus: 0 }
  expect(calls(after(told({ ...outside, toStartStatus: 1 }), { type: 'story' }))).toEqual(['acceptStartStory', 'enter'])
  const end = told({ ...outside, currentActIndex: 2, toEndStatus: 1 }, 8)
  expect(calls(after(end, { type: 'agree' }))).toEqual(['acceptEndStory'])
})

it('does nothing about notices that are repeated, outdated or for another page', () => {
  const scene = (happening: Happening): Scene => after(told(), happening)[0]
  expect(scene(told({}, 6)).question).toBeUndefined()
  expect(scene(told({ toStartStatus: 1 })).question).toBeUndefined()
  expect(scene(told({ toStartStatus: 1 }, 9)).question).toBeUndefined()
  expect(scene({ type: 'told', play: { theaterCreateStatus: 0 }, situation: 6 })).toEqual(after(told())[0])
  expect(after(told({}, 16))[1]).toEqual([{ type: 'toast', text: '对方未响应' }])
})

import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { MINUTE } from '@/base/durations'
import { hideToast, toast } from '@/host/notices'
import { closeShell, createPrompt, enterFront, leaveFront, type Shell } from './prompt'
import { tellSignedOut } from '@/core/session'
import { phone } from '@/host/phone'
import { mayCome } from './undisturbed'

const chat: Shell = { route: 'pages/chat/chat-home' }
const game: Shell = { route: 'pages/game/yousay-iguess' }
const home: Shell = { route: 'pages/star/star-home' }
const fits = (route: string) => route !== game.route

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  for (const shell of [chat, game, home]) closeShell(shell)
  tellSignedOut()
  vi.useRealTimers()
})

const show = (shell: Shell) => {
  enterFront(shell)
  vi.advanceTimersByTime(300)
}

/** Settled once the promise is. */
const follow = (promise: Promise<unknown>) => {
  const ended = vi.fn()
  void promise.then(ended)
  return ended
}

it('is taken by the page in front alone, and gone from it when it has left the screen', () => {
  const prompt = createPrompt<{ name: string }>()
  show(chat)
  void prompt.raise({ name: '一' })
  leaveFront(chat)
  show(home)
  expect(prompt.state).toEqual({ content: { name: '一' }, isOpen: true, shell: chat })
  prompt.end()
  expect(prompt.state).toMatchObject({ content: { name: '一' }, isOpen: false, shell: chat })
  prompt.closed()
  expect(prompt.state).toEqual({ isOpen: false })
})

it('is lost without a page that may show it, unless it waits for one', () => {
  const [passing, waiting] = [createPrompt({ fits }), createPrompt({ fits, waits: true })]
  show(game)
  for (const prompt of [passing, waiting]) void prompt.raise({})
  expect([passing, waiting].map(({ state }) => state.isOpen)).toEqual([false, true])
  leaveFront(game)
  enterFront(chat)
  expect(waiting.state.shell).toBeUndefined()
  vi.advanceTimersByTime(300)
  expect(waiting.state.shell).toBe(chat)
})

it('opens for nobody who has left the page that asked, even if it waits for pages', async () => {
  const prompt = createPrompt({ waits: true })
  show(chat)
  expect(await prompt.raise({}, { isInFront: () => false })).toBeUndefined()
  expect(prompt.state.isOpen).toBe(false)
})

it('goes on to the next page when its page closes, if it waits for pages', async () => {
  const [passing, seen, waiting] = [createPrompt(), createPrompt({ waits: 'unseen' }), createPrompt({ waits: true })]
  show(chat)
  const ends = [passing, seen, waiting].map(prompt => follow(prompt.raise({})))
  closeShell(chat)
  show(home)
  await vi.advanceTimersByTimeAsync(0)
  expect(ends.map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0])
  expect(waiting.state).toMatchObject({ isOpen: true, shell: home })
})

it.each([
  ['its time is up', () => vi.advanceTimersByTime(10_000)],
  ['the user signs out', tellSignedOut],
  ['another one comes', (prompt: ReturnType<typeof createPrompt>) => void prompt.raise({ second: true })],
])('tells who raised it when %s', async (_, happen) => {
  const prompt = createPrompt({ seconds: 10 })
  show(chat)
  const ended = follow(prompt.raise({}))
  await vi.advanceTimersByTimeAsync(9999)
  expect(ended).not.toHaveBeenCalled()
  happen(prompt)
  await vi.advanceTimersByTimeAsync(0)
  expect(ended).toHaveBeenCalled()
})

it('gives a new one its whole time', () => {
  const prompt = createPrompt({ seconds: 10 })
  show(chat)
  void prompt.raise({})
  vi.advanceTimersByTime(6000)
  void prompt.raise({})
  vi.advanceTimersByTime(6000)
  expect(prompt.state.isOpen).toBe(true)
  vi.advanceTimersByTime(4000)
  expect(prompt.state.isOpen).toBe(false)
})

it.each<[string, () => void, () => void]>([
  [
    'a keyboard is open',
    () => phone.keyboard.emit({ height: 310, duration: 0 }),
    () => phone.keyboard.emit({ height: 0, duration: 0 }),
  ],
  [
    'the window is as low as a keyboard leaves it',
    () => {
      document.body.appendChild(document.createElement('input')).focus()
      vi.stubGlobal('innerHeight', innerHeight - 310)
    },
    () => {
      vi.unstubAllGlobals()
      document.querySelector('input')!.remove()
    },
  ],
  [
    'a finger holds a button',
    () => void dispatchEvent(new Event('pointerdown')),
    () => void dispatchEvent(new Event('pointerup')),
  ],
])('lets nothing come by itself for as long as %s', (_, begin, end) => {
  const may = () => [mayCome('guide'), mayCome('rating')]
  vi.advanceTimersByTime(MINUTE)
  begin()
  vi.advanceTimersByTime(MINUTE)
  expect(may()).toEqual([false, false])
  end()
  vi.advanceTimersByTime(MINUTE)
  expect(may()).toEqual([true, true])
})

it('lets what comes by itself wait for its turn, and for whoever writes, taps or is told something', () => {
  const hint = createPrompt({ turn: 'hint', seconds: 3 })
  const gain = createPrompt({ turn: 'gain' })
  const update = createPrompt({ turn: 'update' })
  const asked = createPrompt()
  const all = { hint, gain, update, asked }
  const shown = () => Object.entries(all).flatMap(([name, { state }]) => (state.isOpen && state.shell ? name : []))
  const later = (ms: number) => {
    vi.advanceTimersByTime(ms)
    return shown()
  }
  const field = document.body.appendChild(document.createElement('input'))
  show(chat)

  field.focus()
  for (const prompt of [hint, gain, update, asked]) void prompt.raise({})
  expect(later(9000)).toEqual(['asked'])
  asked.end()
  field.dispatchEvent(new Event('input', { bubbles: true }))
  expect(later(9000)).toEqual([])
  toast('发布成功', { ms: 5000 })
  expect(later(2000)).toEqual([]) // the caret alone would hold nothing back any more
  hideToast()
  const touch = (end: string) => ['pointerdown', end].forEach(type => dispatchEvent(new Event(type)))
  touch('pointerup')
  expect(later(600)).toEqual([])
  touch('pointercancel') // a scroll
  expect(later(300)).toEqual([])
  touch('pointerup')
  expect(later(900)).toEqual([])
  const menu = document.body.appendChild(document.createElement('menu'))
  menu.style.visibility = 'visible'
  vi.spyOn(menu, 'getClientRects').mockReturnValue([new DOMRect()] as unknown as DOMRectList)
  expect(later(9000)).toEqual([])
  menu.remove()
  expect(later(400)).toEqual(['update'])
  update.end()
  void hint.raise({}) // the one before it has only just gone
  expect(shown()).toEqual([])
  expect(later(300)).toEqual(['gain'])
  closeShell(chat)
  show(home)
  expect(later(300)).toEqual(['hint'])
  expect(later(3000)).toEqual([])
  void gain.raise({})
  void hint.raise({})
  tellSignedOut()
  expect(later(10_000)).toEqual([])
})

it('shows all that queue, one after the other, and none that was withdrawn', () => {
  vi.advanceTimersByTime(10 * MINUTE) // the taps of other tests are long ago
  const prompt = createPrompt<{ name: string }>({ turn: 'application', queues: true })
  show(chat)
  toast('发布成功', { ms: MINUTE })
  for (const name of ['一', '二', '三', '四']) void prompt.raise({ name })
  prompt.withdraw(({ name }) => name === '一' || name === '三')
  expect(prompt.unseen()).toEqual([{ name: '二' }, { name: '四' }])
  hideToast()
  vi.advanceTimersByTime(300)
  expect(prompt.state).toEqual({ content: { name: '二' }, isOpen: true, shell: chat })
  prompt.end()
  prompt.closed()
  vi.advanceTimersByTime(300)
  expect(prompt.state).toEqual({ content: { name: '四' }, isOpen: true, shell: chat })
  closeShell(chat)
  toast('已保存', { ms: MINUTE })
  show(home)
  for (const name of ['五', '六']) void prompt.raise({ name })
  tellSignedOut()
  hideToast()
  vi.advanceTimersByTime(MINUTE)
  expect(prompt.state.isOpen).toBe(false)
})

import { expect, it } from 'vitest'
import type { NewbieDay, NewbieTask } from '@/api/records/task'
import { currentDay, hasDue, progressOf } from './newcomer-days'

/** A day of tasks, each in a letter: open, due, claimed. */
const days = (text: string): NewbieDay[] =>
  text.split(' ').map((letters, index) => ({
    day: index + 1,
    isUnLock: letters.startsWith('-') ? 0 : 1,
    isFinish: 0,
    taskList: [...letters.replace('-', '')].map(letter => {
      return { status: Number(letter !== 'o'), rewardStatus: Number(letter === 'c') } as NewbieTask
    }),
  }))

it.each([
  ['dco cc -dd', 2, { total: 7, finished: 4, percent: 57 }, [true, false, false]],
  ['oo dc cc', 3, { total: 6, finished: 4, percent: 67 }, [false, true, false]],
  ['-oo -dd', 0, { total: 4, finished: 0, percent: 0 }, [false, false]],
])('reads %s', (text, current, progress, due) => {
  expect([currentDay(days(text)), progressOf(days(text)), days(text).map(hasDue)]).toEqual([current, progress, due])
})

it('has nothing to tell once the days are over', () => {
  expect([currentDay([]), progressOf([])]).toEqual([0, { total: 0, finished: 0, percent: 0 }])
})

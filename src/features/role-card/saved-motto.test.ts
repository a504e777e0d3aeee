import { beforeEach, expect, it, vi } from 'vitest'
import { MINUTE } from '@/base/durations'
import { noteMotto, savedMotto, settleMotto } from './saved-motto'

const motto = { signatureTitle: '宣言', signatureContent: '晒诗' }
beforeEach(() => {
  vi.useFakeTimers()
  noteMotto('7', motto)
})

it('keeps what a role has just declared until the back end tells the same, for some minutes at most', () => {
  settleMotto(savedMotto('7')!, { ...motto, signatureContent: '葬花' })
  expect([savedMotto('7'), savedMotto('8')]).toEqual([expect.objectContaining(motto), undefined])
  settleMotto(savedMotto('7')!, motto)
  expect(savedMotto('7')).toBeUndefined()
  noteMotto('7', motto)
  vi.advanceTimersByTime(6 * MINUTE)
  expect(savedMotto('7')).toBeUndefined()
})

it('lets an answer settle nothing that was written after it had been asked for', () => {
  const first = savedMotto('7')!
  vi.advanceTimersByTime(1000)
  noteMotto('7', { ...motto, signatureContent: '又晒诗' })
  settleMotto(first, motto)
  expect(savedMotto('7')?.signatureContent).toBe('又晒诗')
})

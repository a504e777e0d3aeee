import { expect, it } from 'vitest'
import { useUserStore } from '@/stores/user'
import { shouldSkipMixedPayConfirm, skipMixedPayConfirmToday } from './skip-mixed-confirm'

it('asks the next account of this phone, whatever the last one has agreed to', () => {
  const { setUser } = useUserStore()
  setUser({ id: 'one' })
  skipMixedPayConfirmToday()
  setUser({ id: 'other' })
  expect(shouldSkipMixedPayConfirm()).toBe(false)
  setUser({ id: 'one' })
  expect(shouldSkipMixedPayConfirm()).toBe(true)
})

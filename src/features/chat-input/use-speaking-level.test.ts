import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { reactive, type Ref } from 'vue'
import { userApi } from '@/api'
import { PAGE } from '@/host/page-stack'
import { useSpeakingLevel } from './use-speaking-level'

it('lets a role speak until its level is known to be too low, and mistakes no other role for it', async () => {
  const answers: Record<string, (level: number) => void> = {}
  vi.spyOn(userApi, 'queryUserRoleDetail').mockImplementation(
    args => new Promise(resolve => (answers[String(args?.id)] = level => resolve({ data: { level } } as never))),
  )
  const speaker = reactive({ isgroup: true, speakLevelLimit: 10, currentRoleId: 'low' })
  let isTooLow!: Ref<boolean>
  const setup = () => void (isTooLow = useSpeakingLevel(speaker))
  mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: { isShown: true } } } })
  await flushPromises()
  expect(isTooLow.value).toBe(false)
  answers.low!(0)
  await flushPromises()
  expect(isTooLow.value).toBe(true)

  speaker.currentRoleId = 'high'
  await flushPromises()
  expect(isTooLow.value).toBe(false)
  speaker.currentRoleId = 'low'
  await flushPromises()
  answers.high!(10)
  answers.low!(9)
  await flushPromises()
  expect(isTooLow.value).toBe(true)
})

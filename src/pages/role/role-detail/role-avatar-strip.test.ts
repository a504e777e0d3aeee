import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { taskApi } from '@/api'
import RoleAvatarStrip from './role-avatar-strip.vue'

/** A full page: more of them follow. */
const library = Array.from({ length: 23 }, (_, index) => ({ id: `${index}`, headIconUrl: `/${index}.png` }))

it('marks the current avatar, also one from elsewhere, and lets the user return to it', async () => {
  vi.spyOn(taskApi, 'selectListByRoleId').mockResolvedValue({
    code: 200,
    message: '',
    data: { dataList: library } as any,
  })
  const props = { roleId: 'r', currentAvatar: '/own.png', currentAvatarId: '' }
  const strip = mount(RoleAvatarStrip, { props })
  await flushPromises()
  const faces = () => strip.findAll('[aria-pressed]')
  const pressed = () => faces().findIndex(face => face.attributes('aria-pressed') === 'true')
  expect([faces().length, pressed()]).toEqual([24, 0])

  await strip.setProps({ currentAvatar: '/1.png?small', currentAvatarId: '' })
  expect([faces().length, pressed()]).toEqual([24, 2])
  await faces()[0]!.trigger('click')
  expect(strip.emitted('select')).toEqual([
    [{ headIcon: '/1.png', headIconid: '1' }],
    [{ headIcon: '/own.png', headIconid: '' }],
  ])
})

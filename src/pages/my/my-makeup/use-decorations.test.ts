import { expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import type { Item } from '@/api/records/item'
import { ItemType } from '@/base/enums'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'
import { useDecorations } from './use-decorations'

it('shows a new frame wherever the role shows, and none once it is off', async () => {
  vi.spyOn(userApi, 'useDecorate').mockResolvedValue({} as never)
  const store = useUserStore()
  store.updateUserAvatarCache({ userRoleId: 'r1', itemMap: { [ItemType.AVATAR_FRAME]: 'old.png' } }, true)
  const frame = () => store.getUserAvatarInfo('r1')?.avatarFrame
  const { wear } = useDecorations(ItemType.AVATAR_FRAME, 'r1', createPagedList<Item>({ load: async () => ({}) }))
  await wear({ shopItemId: '7', imageUrl: 'new.png' } as Item)
  expect(frame()).toBe('new.png')
  await wear()
  expect(frame()).toBe('')
})

import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { acceptGameInvite } from '@/core/prompts/answer-game-invite'
import CGameInviteModal from './c-game-invite-modal.vue'

vi.mock('@/core/prompts/answer-game-invite')

it('takes one answer, however often a finger taps while the card leaves', async () => {
  const extraData = { messageId: 'm1', gameGroupId: 'g1', fromUserRoleId: '1', toUserRoleId: '2' }
  const invite = { roleName: '孙悟空', toRoleName: '爱丽丝', extraData } as never
  const card = mount(CGameInviteModal, { props: { visible: true, invite }, global: { stubs: { transition: false } } })
  const accept = card.find('.filled')
  await accept.trigger('click')
  await card.setProps({ visible: false })
  accept.element.dispatchEvent(new Event('click'))
  expect(vi.mocked(acceptGameInvite).mock.calls).toEqual([[extraData]])
})

import { expect, it } from 'vitest'
import { PacketKind, packetState, type PacketSource } from './packet-state'

const { ONE_TO_ONE, GROUP } = PacketKind
const txt = '恭喜发财'
const chat = { fromUserRoleId: 'me' }
const sent = { txt, userRoleId: 'me', chat, meRole: { id: 'me' } }
const received = { ...sent, chat: { fromUserRoleId: 'peer' } }
const forHer = { isExclusive: true, designatedUserRoleId: 'her', designatedUserRoleName: '黛玉', designatedUserPid: 9 }
const forMe = { ...forHer, designatedUserRoleId: 'me' }

it.each<[string, number, PacketSource, string | undefined, string | undefined, boolean]>([
  ['open', ONE_TO_ONE, received, txt, undefined, true],
  ['mine, open', ONE_TO_ONE, sent, txt, '等待对方领取', false],
  ['mine, expired', ONE_TO_ONE, { ...sent, isClaimed: true, redPackStatus: 1 }, undefined, '这个红包过期了噢~', false],
  ['mine, claimed', ONE_TO_ONE, { ...sent, isClaimed: true, redPackStatus: 2 }, undefined, '红包已被领取完', false],
  ['claimed by me', ONE_TO_ONE, { ...received, isClaimed: true, totalAmount: 8 }, undefined, '已领取：8 星钻', false],
  ['open', GROUP, received, txt, undefined, true],
  [
    'claimed by me, others still may',
    GROUP,
    { ...received, mereceiverefPacket: { pid: 7, redAmount: 3 } },
    undefined,
    '已领取：3 星钻',
    false,
  ],
  ['empty', GROUP, { ...received, isClaimed: true, redPackStatus: 2 }, undefined, '来晚一步，红包已经领完了~', false],
  ['for another role, mine', GROUP, { ...sent, ...forHer }, txt, '仅黛玉（ID：9）可领取', false],
  ['for me', GROUP, { ...received, ...forMe }, txt, '你的专属红包', true],
  ['for me, claimed', GROUP, { ...received, ...forMe, isClaimed: true }, txt, '你的专属红包', false],
])('%s (kind %i)', (_, kind, source, blessing, message, canOpen) => {
  const state = packetState(source, kind)
  expect([state.blessing, state.message, state.canOpen]).toEqual([blessing, message, canOpen])
})

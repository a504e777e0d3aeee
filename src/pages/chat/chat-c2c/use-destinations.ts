import { makePicture } from '@/features/chat/make-picture'
import type { ShownRow } from '@/features/chat/shown-row'
import type { ChatLog } from '@/features/chat/use-chat-log'
import { DisplayType } from '@/messages/system-line'
import { ps } from '@/core/navigation'
import { pages } from '@/host/pages'
import type { usePartners } from './use-partners'

/** The pages that a one-to-one chat leads to. */
export function useDestinations(sid: string, { partners, isRefused }: ReturnType<typeof usePartners>, log: ChatLog) {
  const ids = () => ({ peer: partners.peer.userRoleId ?? '', me: partners.me.userRoleId ?? '' })
  const unlessRefused = (action: string, go: () => unknown) => () => void (isRefused(action) || go())

  return {
    openSettings() {
      const { me: meId, peer: peerId } = ids()
      const { nickname, isFriend } = partners
      void pages.open('pages/chat/chat-c2c-detail', { peerId, meId, nickname, hello: isFriend === false ? 1 : 0 })
    },

    openFriendship() {
      const { me: meRoleId, peer: peerRoleId } = ids()
      return pages.open('pages/chat/chat-friend-relation', { meRoleId, peerRoleId })
    },

    openSpeaker({ msgType }: ShownRow) {
      const { me, peer } = ids()
      ps.gotoUserRolePageById(msgType === DisplayType.OWN ? me : peer)
    },

    recommendContact: unlessRefused('发送', () => {
      const { userRoleId, userRoleName, pid, userHeadIcon } = partners.peer
      const recommend = { userRoleId, userRoleName, pid, userHeadIcon, peerUserId: partners.peerUserId }
      return pages.open('pages/chat/chat-friend-list', { from: 'recommend', recommend, meroleid: ids().me })
    }),

    makePicture: (row?: ShownRow) =>
      makePicture(
        log,
        { sid, meRoleId: ids().me, peerRoleId: ids().peer, isGroup: false, hasStages: Boolean(partners.isFriend) },
        row,
      ),
  }
}

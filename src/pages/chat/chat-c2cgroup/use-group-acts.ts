import { chatApi } from '@/api'
import type { ShownRow } from '@/features/chat/shown-row'
import type { ChatLog } from '@/features/chat/use-chat-log'
import { useRowActs } from '@/features/chat/use-row-acts'
import { waitWith } from '@/host/notices'
import type { GroupChat } from './use-group-chat'

/** What the menu of a message offers in a group: its owner and admins may more. `revokeOwn` serves the others. */
export function useGroupActs(
  { group, me, isAdmin }: GroupChat,
  log: ChatLog,
  revokeOwn: (row: ShownRow) => Promise<void>,
) {
  const acting = () => me.value?.userroleid ?? ''

  async function adminRevoke(row: ShownRow) {
    const message = { groupId: group.id, msgSeq: row.sequence, handlerUserRoleId: acting() }
    const isDone = await waitWith(chatApi.guanlichehui(message)).then(
      () => true,
      () => false, // the user has been told why
    )
    if (isDone) Object.assign(row, { isRevoke: 1, isAdminRecall: '1' })
  }

  const { transfer, delete: remove } = useRowActs({
    sid: group.id,
    isGroup: true,
    log,
    switchCharacter: ({ sequence: msgSeq }, fromRoleType) =>
      chatApi.guanliSwitchRoletype({ groupId: group.id, msgSeq, userRoleId: acting(), fromRoleType }),
    deleteMessage: ({ sequence: msgseq }) => chatApi.delmessage({ msgType: 1, groupId: group.id, msgseq }),
  })

  return {
    adminRevoke,
    revoke: (row: ShownRow) => (isAdmin.value ? adminRevoke(row) : revokeOwn(row)),
    transfer,
    adminTransfer: transfer,
    delete: remove,
  }
}

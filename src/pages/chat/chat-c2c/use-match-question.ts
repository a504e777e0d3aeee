import { computed, shallowRef } from 'vue'
import { chatApi, kuolieApi } from '@/api'
import type { MatchQuestion } from '@/api/records/match'
import { CustomMessageType as Kind, FriendAddSource } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import type { AskedQuestion } from '@/features/chat-message/chat-message-question.vue'
import { readRow, type ChatRow } from '@/messages/chat-row'
import type { ShownRow } from '@/features/chat/shown-row'
import { toast } from '@/host/notices'
import { readQuery } from '@/host/pages'
import { DisplayType } from '@/messages/system-line'
import { database } from '@/messaging/store/database'
import { useShieldStatus } from '@/messaging/send/shield-status'
import type { usePartners } from './use-partners'

const MATCH = 1
const count = (eventKey: string) => void kuolieApi.saveMatchEvent({ matchType: MATCH, eventKey }).catch(() => {})

/** After a failure, of which the server client has told the user, the card stays as it is. */
const trying =
  <Given extends unknown[]>(act: (...given: Given) => Promise<unknown>) =>
  (...given: Given) =>
    void act(...given).catch(() => {})

const isQuestion = ({ imMsgZovType }: ChatRow) => Number(imMsgZovType) === Kind.MATCH_QUESTION
const asked = (row: ChatRow) => readRow(row).message.extra as AskedQuestion
/** Whoever sent the card with both answers was asked. */
const isAsker = (row: ShownRow) => (row.msgType === DisplayType.OWN) !== Boolean(asked(row).optionTo)

/** The question between two roles whom the fate match has brought together. */
export function useMatchQuestion(
  question: string | undefined,
  { partners, ready }: ReturnType<typeof usePartners>,
  rows: () => ShownRow[],
) {
  const handedOver = readQuery<MatchQuestion>(question)
  const chosen = shallowRef(handedOver.id ? (handedOver as MatchQuestion) : undefined)
  /** Still to be sent; the page may be opened anew after it was. */
  const open = computed(() => (rows().some(row => isQuestion(row) && isAsker(row)) ? undefined : chosen.value))
  /** The question shows, and may be answered, before the phone has learnt which of the two roles is its own. */
  async function pair() {
    await ready
    return { userRoleFromId: partners.me.userRoleId, userRoleToId: partners.peer.userRoleId }
  }

  /** Each answer brings the card anew: the last one shows them all. */
  const newest = computed(
    () =>
      new Map(
        rows()
          .filter(isQuestion)
          .map(row => [asked(row).recordId, row.id]),
      ),
  )

  return {
    open,
    isQuestion,
    isOutdated: (row: ShownRow) => isQuestion(row) && newest.value.get(asked(row).recordId) !== row.id,

    /** What the card of a row gets. */
    card(row: ShownRow) {
      const extra = asked(row)
      const isMine = isAsker(row)
      const [asker, other] = isMine ? [partners.me, partners.peer] : [partners.peer, partners.me]
      return {
        chat: row,
        extra,
        isAlreadyFriend: partners.isFriend !== false,
        fromHeadIcon: asker.userHeadIcon,
        toHeadIcon: other.userHeadIcon,
        viewPerspective: isMine ? ('from' as const) : ('to' as const),
      }
    },

    ask: trying(async (optionFrom: string) => {
      await chatApi.matchAnswer({ ...(await pair()), questionId: open.value!.id, optionFrom })
      chosen.value = undefined
      toast('已发送')
      count('match_sender_option_select')
    }),

    answer: trying(async (optionTo: string, recordId: string, questionId: string, optionFrom: string) => {
      await chatApi.matchAnswer({ ...(await pair()), recordId, questionId, optionFrom, optionTo })
      toast('已发送')
      count('match_receiver_option_select')
    }),

    change: trying(async (questionId: string) => {
      const { data } = await chatApi.matchChangeQuestion({ questionId })
      if (data?.id) chosen.value = data
    }),

    addFriend: trying(async (row: ChatRow, addWording: string) => {
      const { userRoleFromId: userRoleIdFrom, userRoleToId: userRoleIdTo } = await pair()
      const roles = { sourceUserRoleId: userRoleIdFrom, targetUserRoleId: userRoleIdTo }
      if (await useShieldStatus().interceptShieldedUser({ ...roles, action: '添加好友' })) return
      const { FATE_MATCH: addSource } = FriendAddSource
      const { message } = await chatApi.friendApply({ addWording, userRoleIdFrom, userRoleIdTo, addSource })
      toast(message || '已发送好友申请')
      count('match_send_req2_click')
      const extra = writeExtra({ ...asked(row), isAppliedFriend: true })
      // Stored first: what is read meanwhile would bring the old state back.
      await database.updateItemsById({ tableName: 'message', ids: [row.id], kvs: [{ extra }] })
      row.extra = extra
    }),

    countProfileVisit: () => handedOver.id && count('match_profile_click'),
    countFriendRequest: () => handedOver.id && count('match_send_req1_click'),
  }
}

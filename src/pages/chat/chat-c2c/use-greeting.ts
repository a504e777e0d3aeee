import { computed, ref } from 'vue'
import { CustomMessageType as Kind, FriendAddSource, HelloSource } from '@/base/enums'
import type { ChatLog } from '@/features/chat/use-chat-log'
import { readRow, type ChatRow } from '@/messages/chat-row'
import { ps } from '@/core/navigation'
import { pages } from '@/host/pages'
import { isGreeting } from '@/messages/preview'
import { database } from '@/messaging/store/database'
import type { SendContext } from '@/messaging/send/context'
import { sendMatchCardMessage } from '@/messages/kinds/talk/send'
import { useShieldStatus } from '@/messaging/send/shield-status'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'
import type { usePartners } from './use-partners'

const MATCHED = 'click-match-btn'
const fromExplore = [MATCHED, 'kuolie-message-list']
/** More messages than two strangers exchange. */
const MANY = 1000

/** Never drawn: it only tells both sides where their greeting began. */
export function isMatchCard(row: ChatRow) {
  const { extra, payload } = readRow(row).message
  return Boolean(extra.kuolieMatchCardMessage || extra.kuolieMatchPlaceholder) || payload.data === 'kuolieMatchCard'
}
const isFromExplore = (row: ChatRow) => isGreeting(readRow(row).message) || isMatchCard(row)

/** How two roles that are not friends came to talk, and the ways to know each other better. */
export function useGreeting(
  { sid, pagefrom = '', helloSource }: Record<string, string>,
  { partners }: ReturnType<typeof usePartners>,
  log: ChatLog,
  /** A match question waits for its first answer. */
  isAsked: () => boolean,
) {
  const began = ref<number>(
    fromExplore.includes(pagefrom) ? HelloSource.KUOLIE : Number(helloSource) || HelloSource.OTHER,
  )

  /** Noted in the conversation, so that it is known however the page is opened next. */
  async function restoreSource() {
    const [row] = (await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: sid! })).items
    if (Number(row?.helloSource) === HelloSource.KUOLIE) began.value = HelloSource.KUOLIE
    else if (row && began.value === HelloSource.KUOLIE)
      await database.updateItemsById({ tableName: 'conversation', ids: [row.id], kvs: [{ helloSource: began.value }] })
  }
  restoreSource().catch(() => {})

  const first = computed(() => log.allRows.value.find(isFromExplore))
  const source = computed(() =>
    began.value === HelloSource.KUOLIE || first.value ? HelloSource.KUOLIE : HelloSource.OTHER,
  )

  /** The newest trace decides, also one from before what the page shows. */
  async function addSource() {
    const everything = { sid: sid!, time: Number.MAX_SAFE_INTEGER, direction: -1, limit: MANY } as const
    const stored = await database.queryMessageListByTime(everything).catch(() => undefined)
    const rows = (stored?.items as ChatRow[] | undefined) ?? log.allRows.value
    const isQuestion = (row: ChatRow) => Number(row.imMsgZovType) === Kind.MATCH_QUESTION
    const trace = rows.findLast(row => isQuestion(row) || isFromExplore(row))
    if (trace ? isQuestion(trace) : isAsked()) return FriendAddSource.FATE_MATCH
    return trace || source.value === HelloSource.KUOLIE ? FriendAddSource.KUOLIE_MATCH : FriendAddSource.MANUAL_SEARCH
  }

  async function openProfile() {
    ps.gotoUserRolePageById(partners.peer.userRoleId ?? '', await addSource())
  }

  const addFriend = () =>
    ps.assertLoginStatusAndDo(async () => {
      const here = pages.here()
      const [id, meRoleId] = [partners.peer.userRoleId, partners.me.userRoleId]
      const request = { targetUserRoleId: id, sourceUserRoleId: meRoleId, action: '添加好友' }
      const isStopped = await useShieldStatus()
        .interceptShieldedUser(request)
        .catch(() => true) // the server client has told the user
      if (isStopped || !id) return
      const fromKuolieChat = source.value === HelloSource.KUOLIE
      const origin = { fromKuolieChat, addSource: await addSource() }
      await here.open('pages/kuolie/kuolie-add-friend', { id, meRoleId, ...origin })
    })

  const isNewMatch = () => !partners.isFriend && pagefrom === MATCHED

  /** After an explore match: a first line to begin with, and once the card that tells of the match. */
  function begin(context: SendContext) {
    const { chatReplyData, setChatReplyData } = useChatStore()
    const { greetList } = useUserStore().dict
    if (!chatReplyData.text) setChatReplyData({ text: greetList[Math.floor(Math.random() * greetList.length)] ?? '' })
    if (!log.allRows.value.some(isMatchCard))
      void sendMatchCardMessage({ ...context, roleType: chatReplyData.roleType })
  }

  return { first, source, openProfile, addFriend, isNewMatch, begin }
}

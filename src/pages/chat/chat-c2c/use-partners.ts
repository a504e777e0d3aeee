import { computed, reactive, watch } from 'vue'
import { chatApi } from '@/api'
import type { FriendProfile } from '@/api/records/friend'
import type { UserRole } from '@/api/records/role'
import { ShieldStatus } from '@/base/enums'
import { sameId } from '@/base/ids'
import { withoutQuery } from '@/base/picture-address'
import { teenRefusals } from '@/base/teen-mode'
import { ageOf } from '@/base/service-clock'
import { listen } from '@/host/events'
import { toast } from '@/host/notices'
import type { RoleRef } from '@/messages/roles'
import { database } from '@/messaging/store/database'
import { useUserStore } from '@/stores/user'
import { findPair, readFriend, type Pair } from './find-pair'

interface Opening {
  sid: string
  /** Both roles and the peer's account, where the caller knows them. */
  pair?: Pick<Pair, 'me' | 'peer' | 'peerUserId'>
  peerUserId?: string
  nickname?: string
  /** Unless it is told, the list of friends knows. */
  isFriend?: boolean
}

/** In ms: a timer takes no more. */
const LONGEST_WAIT = 2 ** 31 - 1

const merge = (role: RoleRef, detail?: Partial<UserRole>): RoleRef => ({
  userHeadIcon: detail?.roleHeadIcon || role.userHeadIcon,
  userNum: detail?.userNum || role.userNum,
  userRoleId: detail?.id || role.userRoleId,
  userRoleName: detail?.roleName || role.userRoleName,
  pid: detail?.pid || role.pid,
})

/** The two roles of the conversation, and what stands between them. */
export function usePartners({ sid, pair, peerUserId = '', nickname = '', isFriend }: Opening) {
  const store = useUserStore()
  /** What was told stands, unless they have become friends since. */
  function judge(told?: boolean) {
    const areFriends = store.areFriends(sid)
    return areFriends || (told ?? areFriends)
  }
  const partners = reactive({
    me: pair?.me ?? ({} as RoleRef),
    peer: pair?.peer ?? ({} as RoleRef),
    peerUserId: peerUserId || pair?.peerUserId || '',
    nickname,
    /** Undefined while nobody knows. */
    isFriend: judge(isFriend),
    isBlockedByPeer: false,
    /** In seconds; 0 without an end. Undefined while the own role may speak. */
    mutedUntil: undefined as number | undefined,
    friendImageUrl: '',
    peerSignature: '',
  })

  /** The own role's name for the other, as the list of friends has it. */
  async function readRemark() {
    const { userRoleId: mine } = partners.me
    const friend = await readFriend([mine!, partners.peer.userRoleId!]).catch(() => undefined)
    if (!friend || !sameId(partners.me.userRoleId, mine)) return
    partners.nickname = (sameId(friend.userRoleIdA, mine) ? friend.roleNameBRemark : friend.roleNameARemark) || ''
  }

  async function find() {
    if (!pair) {
      const found = await findPair(sid)
      partners.me = found.me
      partners.peer = found.peer
      partners.peerUserId ||= found.peerUserId
    }
    if (!nickname) void readRemark()
  }
  /** Resolves once both sides are known. */
  const ready = find()

  function apply({ shieldStatus, imMuteInfo, friendInteractInfo, myRoleDetail, targetRoleDetail }: FriendProfile) {
    partners.isBlockedByPeer = shieldStatus === ShieldStatus.BY_PEER || shieldStatus === ShieldStatus.MUTUAL
    partners.mutedUntil = imMuteInfo?.isImShutup ? Number(imMuteInfo.imShutupEndTimeSeconds) || 0 : undefined
    partners.friendImageUrl = friendInteractInfo?.imageUrl ?? ''
    partners.me = merge(partners.me, myRoleDetail)
    partners.peer = merge(partners.peer, targetRoleDetail)
    partners.peerSignature = targetRoleDetail?.signature ?? ''
    partners.peerUserId = targetRoleDetail?.userId || partners.peerUserId
  }

  /** Undefined when it can't be had; then what is known stays. */
  async function loadProfile() {
    await ready
    const [mine, theirs] = [partners.me.userRoleId, partners.peer.userRoleId]
    if (!mine || !theirs) return undefined
    const { data } = await chatApi.queryFriendProfile({ myUserRoleId: mine, targetUserRoleId: theirs })
    // The user may have changed sides meanwhile.
    if (!data || !sameId(partners.me.userRoleId, mine)) return undefined
    apply(data)
    return data
  }

  /** True when the role has put on another head picture. */
  function takeAvatar(side: 'me' | 'peer') {
    const role = partners[side]
    const { avatar } = store.userAvatarCache.avatarMap.get(role.userRoleId!) ?? {}
    if (!avatar || avatar === withoutQuery(role.userHeadIcon)) return false
    partners[side] = { ...role, userHeadIcon: avatar }
    return true
  }

  /** What both wear now, whatever is known. The conversation keeps the head pictures for the chat home. */
  async function refreshAvatars() {
    await ready
    const both = [partners.me, partners.peer].flatMap(({ userRoleId }) => userRoleId ?? [])
    await store.refreshAvatarBatch(both, true)
    const changes = [takeAvatar('me'), takeAvatar('peer')]
    if (!changes.includes(true)) return
    const kvs = [{ meUserHeadIcon: partners.me.userHeadIcon, peerUserHeadIcon: partners.peer.userHeadIcon }]
    await database.updateItemsById({ tableName: 'conversation', ids: [sid], kvs })
  }

  /** Between two roles of one account: the other one speaks. */
  async function changeSides() {
    const { me, peer } = partners
    Object.assign(partners, { me: peer, peer: me, nickname: '', peerSignature: '' })
    loadProfile().catch(() => {}) // one of them may be muted
    await readRemark()
  }

  const isBlockedByMe = computed(() => store.blackList.sids.includes(sid))

  /** Why nothing can be done to the peer; empty when it can. */
  function refusal(action: string) {
    if (store.isClosedToTeen(sid)) return teenRefusals.strangers
    if (isBlockedByMe.value) return `对方已被你屏蔽，无法${action}`
    return partners.isBlockedByPeer ? `你已被对方屏蔽，无法${action}` : ''
  }

  /** True, after a word to the user, when the two have blocked each other. */
  function isRefused(action: string) {
    const reason = refusal(action)
    if (reason) toast(reason)
    // The peer may have thought better of it: the next try will know.
    if (partners.isBlockedByPeer) loadProfile().catch(() => {})
    return Boolean(reason)
  }

  listen('CHANGE_C2C_FRIEND_STATUS', (id, hello) => {
    if (id === sid) partners.isFriend = Number(hello) !== 1
  })
  listen('FRIEND_REMARK_UPDATED', ({ peerUserRoleId, isMeA, roleNameARemark, roleNameBRemark }) => {
    if (!sameId(peerUserRoleId, partners.peer.userRoleId)) return
    partners.nickname = (isMeA ? roleNameBRemark : roleNameARemark) || ''
  })
  watch(
    () => partners.mutedUntil,
    (end, _before, onCleanup) => {
      if (!end) return
      const left = Math.min(LONGEST_WAIT, -ageOf({ time: end }) * 1000)
      const timer = setTimeout(() => (partners.mutedUntil = undefined), left)
      onCleanup(() => clearTimeout(timer))
    },
  )
  watch(
    () => store.areFriends(sid),
    () => (partners.isFriend = judge(partners.isFriend)),
  )

  return {
    partners,
    ready,
    isBlockedByMe,
    isSelfRoleChat: computed(() => sameId(partners.peerUserId || undefined, store.user.id)),
    refusal,
    isRefused,
    loadProfile,
    refreshAvatars,
    changeSides,
  }
}

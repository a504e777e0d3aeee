import { computed, ref } from 'vue'
import { commonApi, userApi } from '@/api'
import type { Topic } from '@/api/records/planet'
import type { RoleProfile, UserRole } from '@/api/records/role'
import { DeletionStatus } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { useRecord } from '@/components/controls/use-record'
import { readFriends } from '@/core/relations'
import { events, listen } from '@/host/events'
import { useUserStore } from '@/stores/user'
import { useFriendRow } from './use-friend-row'
import { RoleHomeViewType } from './view-type'

const names = (topics: (Topic | string)[] | undefined) =>
  (topics ?? []).map(entry => (typeof entry === 'string' ? entry : entry.topic)).filter(Boolean)

/** In set-up: a role at home, and what it is to the viewer. Belongs to this one role for good. */
export function useRoleHome(userRoleId: string) {
  const store = useUserStore()
  /** The role's master, as soon as somebody has looked for it. */
  const masterId = ref('')
  const record = useRecord(
    async () => {
      const reply = await userApi.getRoleProfile({ userRoleId, myUserRoleId: store.userRole.id })
      return reply.isHideRole || reply.data ? reply : undefined
    },
    { renewOn: ['DONE_EDIT_ROLE_INFO'] },
  )
  /** Of a hidden one there may be nothing to read. */
  const role = computed(() => record.data.value?.data?.userRoleDetail)
  /** Its player has hidden it. */
  const isHideRole = computed(() => record.data.value?.isHideRole ?? false)
  const profile = computed<Partial<RoleProfile>>(() => (isHideRole.value ? {} : (record.data.value?.data ?? {})))

  const guardians = useRecord(async () => {
    const { data } = await userApi.queryStarValueRank({ pageNum: 1, pageSize: 10, userRoleIdTo: userRoleId })
    return data.dataList?.slice(0, 3) ?? []
  })

  const hasFriendsFailed = ref(false)
  async function askForFriends() {
    try {
      await readFriends()
      hasFriendsFailed.value = false
    } catch (failure) {
      hasFriendsFailed.value = true
      throw failure
    }
  }

  function readTies() {
    void store.forceUpdateUserAvatar(userRoleId)
    askForFriends().catch(() => {}) // the page offers to ask again
  }
  readTies()
  function load() {
    readTies()
    void guardians.reload()
    return record.reload()
  }
  // What the viewer does counts at once.
  listen('followStatusChanged', ({ userRoleId: followed, by }) => {
    if (sameId(followed, userRoleId) || sameId(by, userRoleId)) void record.reload()
  })
  // The decision on a face under review comes as a message.
  listen('TIM_MESSAGE_RECEIVED', () => void (role.value?.reviewHeadIcon && load()))
  listen('GIFTS_RECEIVED', load)

  const { remark } = useFriendRow(userRoleId)

  const isSameUserRole = computed(() => sameId(store.userRole.id, userRoleId))
  /** Undefined while nobody knows. */
  const isFriend = computed(() => store.areFriends(genR2RSid([store.userRole.id, userRoleId])))
  const viewType = computed<RoleHomeViewType>(() => {
    if (isSameUserRole.value) return RoleHomeViewType.MINE
    if (isFriend.value) return RoleHomeViewType.FRIEND
    return sameId(store.user.id, role.value?.userId) ? RoleHomeViewType.MY_OTHER_ROLE : RoleHomeViewType.STRANGER
  })

  /** Only the player changes it; the profile is read again, and what the app knows of the user. */
  async function change(changes: Partial<Pick<UserRole, 'headBg' | 'signature'>> & { isRecoverHead?: 1 }) {
    await userApi.modifyUserRoleInfo({ id: userRoleId, ...changes })
    void commonApi.syncUserInfoAggregate().catch(() => {})
    events.emit('DONE_EDIT_ROLE_INFO')
    await record.reload()
  }

  return {
    userRoleId,
    role,
    profile,
    /** Undefined while nobody knows. */
    guardians: guardians.data,
    masterId,
    likeTopics: computed(() => names(profile.value.likeTopics)),
    dislikeTopics: computed(() => names(profile.value.dislikeTopics)),
    currentTitle: computed(() => ({
      name: profile.value.titleDetail?.currentTitleName ?? '',
      image: profile.value.titleDetail?.currentTitleImage ?? '',
    })),
    /** The current role's own name for it. */
    remark,
    isHideRole,
    isUserDeleted: computed(() => store.getUserAvatarInfo(userRoleId)?.deletionStatus === DeletionStatus.DELETING_DONE),
    record,
    isSameUserRole,
    isFriend,
    hasFriendsFailed,
    askForFriends,
    viewType,
    load,
    change,
  }
}

export type RoleHome = ReturnType<typeof useRoleHome>

import { computed, ref, shallowRef } from 'vue'
import { commonApi, userApi } from '@/api'
import type { Guardian } from '@/api/records/gift'
import type { Topic } from '@/api/records/planet'
import type { RoleProfile, UserRole } from '@/api/records/role'
import { DeletionStatus } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { keepFresh } from '@/components/controls/keep-fresh'
import { readFriends } from '@/core/relations'
import { listen } from '@/host/events'
import { useUserStore } from '@/stores/user'
import { useFriendRow } from './use-friend-row'
import { RoleHomeViewType } from './view-type'

const names = (topics: (Topic | string)[] | undefined) =>
  (topics ?? []).map(entry => (typeof entry === 'string' ? entry : entry.topic)).filter(Boolean)

/** In set-up: a role at home, and what it is to the viewer. Belongs to this one role for good. */
export function useRoleHome(userRoleId: string) {
  const store = useUserStore()
  const profile = shallowRef<Partial<RoleProfile>>({})
  const role = shallowRef<UserRole>()
  const guardians = shallowRef<Guardian[]>([])
  /** Its player has hidden it. */
  const isHideRole = ref(false)
  const hasFailed = ref(false)
  /** The role's master, as soon as somebody has looked for it. */
  const masterId = ref('')
  let latest = 0

  async function loadRoleProfile() {
    const mine = ++latest
    try {
      const reply = await userApi.getRoleProfile({ userRoleId, myUserRoleId: store.userRole.id })
      if (mine !== latest) return
      hasFailed.value = false
      isHideRole.value = reply.isHideRole ?? false
      if (!reply.isHideRole) profile.value = reply.data
      role.value = reply.data.userRoleDetail
    } catch {
      hasFailed.value = mine === latest && !role.value
    }
  }

  const loadGuardians = () =>
    userApi.queryStarValueRank({ pageNum: 1, pageSize: 10, userRoleIdTo: userRoleId }).then(
      ({ data }) => (guardians.value = data.dataList?.slice(0, 3) ?? []),
      () => {}, // the places stay as they are
    )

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

  function load() {
    hasFailed.value = false
    void store.forceUpdateUserAvatar(userRoleId)
    void loadGuardians()
    askForFriends().catch(() => {}) // the page offers to ask again
    return loadRoleProfile()
  }
  keepFresh(loadRoleProfile, ['DONE_EDIT_ROLE_INFO'])
  // What the viewer does counts at once.
  listen('followStatusChanged', ({ userRoleId: followed, by }) => {
    if (sameId(followed, userRoleId) || sameId(by, userRoleId)) void loadRoleProfile()
  })
  // The decision on a face under review comes as a message.
  listen('TIM_MESSAGE_RECEIVED', () => void (role.value?.reviewHeadIcon && load()))
  listen('GIFTS_RECEIVED', load)
  void load()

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
    await loadRoleProfile()
  }

  return {
    userRoleId,
    role,
    profile,
    guardians,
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
    hasFailed,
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

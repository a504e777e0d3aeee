import { defineStore } from 'pinia'
import { reactive, ref } from 'vue'
import { userApi } from '@/api'
import type { Dictionary, UserInfo } from '@/api/records/account'
import type { UserGuide } from '@/api/records/newbie'
import type { Planet } from '@/api/records/planet'
import type { UserRole } from '@/api/records/role'
import { connectSession } from '@/api/session'
import { genR2RSid } from '@/base/ids'
import { singleFlight } from '@/base/single-flight'
import { storage } from '@/host/storage'
import { emptyDictionary, emptyPlanet, emptyRole, emptyUser } from './account-defaults'
import { createAvatarCache } from './avatar-cache'
import { useChatStore } from './chat'
import { useCommonConfigsStore } from './common-configs'
import './pinia'
import { clearRatingTriggerData } from './rating-trigger'
import { useRedDotStore } from './red-dots'
import { createRoleListCache } from './role-list-cache'
import { createTheme } from './theme'
import { useUserEmojiStore } from './user-emoji'
import { useUserRoleListStore } from './user-role-list'

const emptyGuide = () => ({ userRoleId: '', hobby: '', gender: '', birth: '', planetIds: [] as string[] })

/** The signed-in account, who it plays and where. Half the app reads it: a new subject gets a store of its own. */
export const useUserStore = defineStore('user', () => {
  const user = reactive(emptyUser())
  const dict = reactive(emptyDictionary())
  const userRole = reactive(emptyRole())
  const planet = reactive(emptyPlanet())
  /** The onboarding answers, sent in one request at the end. */
  const guideInfo = reactive(emptyGuide())
  const instructInfo = ref<UserGuide[]>([])
  const instructInfoLoaded = ref(false)
  const paymentSwitch = ref(true)
  const chat = reactive({ chatList: [] as unknown[], msgsDict: {} as Record<string, unknown> })
  const postType = reactive({ dataList: [] as unknown[] })
  /** Conversation ids of the account's friendships. Until the back end has told them all, some may be missing. */
  const friend = reactive({ sids: [] as string[], isKnown: false })
  const blackList = reactive({ sids: [] as string[], notViewSids: [] as string[] })

  const avatars = createAvatarCache()
  const roleLists = createRoleListCache()
  const theme = createTheme(() => user.adolescentStatus === 1)

  /** Keys that the record lacks keep their values; views hear of the changed ones only. */
  const setterOf =
    <Target extends object>(target: Target) =>
    (record: Partial<Target>) =>
      void Object.assign(target, record)

  function setUserRole(record: Partial<UserRole>) {
    Object.assign(userRole, record)
    if (record.roleHeadIcon && userRole.id) avatars.replaceAvatar(userRole.id, record.roleHeadIcon)
  }

  function setUserInstructInfo(list: UserGuide[]) {
    instructInfo.value = [...list]
    instructInfoLoaded.value = true
  }

  const readInstructInfo = async () => {
    const list = (await userApi.getUserGuideInfo()).data?.dataList
    if (!Array.isArray(list)) throw new TypeError('用户指引配置 dataList 必须是数组')
    setUserInstructInfo(list)
    return instructInfo.value
  }

  /** Whether the two roles of a conversation are friends. Undefined while nobody can say that they are not. */
  function areFriends(sid: string) {
    if (friend.sids.includes(sid)) return true
    return friend.isKnown || user.isVisit ? false : undefined
  }

  /** In teen mode the account reaches friends alone, and its own roles; while nobody can say, the service does. */
  function isClosedToTeen(sid: string) {
    const { userRoleIds, loaded } = useUserRoleListStore()
    const isBetweenOwn = () => !loaded || userRoleIds.filter(id => sid.split('-').includes(id)).length === 2
    return user.adolescentStatus === 1 && areFriends(sid) === false && !isBetweenOwn()
  }

  /** The current role has blocked that one, or wants to see nothing of it: its posts show nowhere. */
  const isUnwanted = (userRoleId: string) =>
    [...blackList.sids, ...blackList.notViewSids].includes(genR2RSid([userRole.id, userRoleId]))

  /** Back to the defaults, fields beyond them included: they were the last account's. */
  function restart<Target extends object>(target: Target, defaults: Target) {
    for (const key of Object.keys(target)) if (!(key in defaults)) delete target[key as keyof Target]
    Object.assign(target, defaults)
  }

  /** At sign-out: nothing of the account stays. */
  function resetAll() {
    restart(user, emptyUser())
    restart(dict, emptyDictionary())
    restart(userRole, emptyRole())
    restart(planet, emptyPlanet())
    restart(guideInfo, emptyGuide())
    restart(chat, { chatList: [], msgsDict: {} })
    restart(friend, { sids: [], isKnown: false })
    restart(blackList, { sids: [], notViewSids: [] })
    roleLists.resetMyRoleListCache()
    avatars.resetAvatarCache()
    useCommonConfigsStore().resetConfig()
    useChatStore().forgetChats()
    useUserRoleListStore().resetUserRoleIds()
    useUserEmojiStore().forgetUserEmoji()
    useRedDotStore().$reset()
    theme.setTabBarConfig()
    clearRatingTriggerData()
    storage.remove('scoreModalVisable')
  }

  return {
    user,
    dict,
    userRole,
    planet,
    guideInfo,
    instructInfo,
    instructInfoLoaded,
    paymentSwitch,
    chat,
    postType,
    friend,
    blackList,
    ...avatars,
    ...roleLists,
    ...theme,
    setUser: setterOf<UserInfo>(user),
    setDict: setterOf<Dictionary>(dict),
    setUserRole,
    setPlanet: setterOf<Planet>(planet),
    setGuideInfo: setterOf(guideInfo),
    setPaymentSwitch: (on: boolean) => void (paymentSwitch.value = on),
    setChat: setterOf(chat),
    setpostType: ({ dataList }: { dataList: unknown[] }) => void (postType.dataList = dataList),
    setFriend: setterOf(friend),
    areFriends,
    isClosedToTeen,
    isUnwanted,
    setBlackList: setterOf(blackList),
    updateFriendByDeleteSid: (sid: string) => void (friend.sids = friend.sids.filter(known => known !== sid)),
    setUserInstructInfo,
    loadUserInstructInfo: async () =>
      instructInfoLoaded.value ? instructInfo.value : singleFlight('instructInfo', readInstructInfo),
    resetAll,
  }
})

connectSession({
  userId: () => useUserStore().user.id,
  roleId: () => useUserStore().userRole.id,
  accountRoleId: () => useUserStore().user.userRole?.id ?? '',
  hasOpening: () => useUserStore().user.newBieSwitch === 1,
  planetId: () => useUserStore().planet.id,
  setUser: record => useUserStore().setUser(record),
  setUserRole: record => useUserStore().setUserRole(record),
  setPlanet: record => useUserStore().setPlanet(record),
  setDict: record => useUserStore().setDict(record),
  setConfig: record => useCommonConfigsStore().setConfig(record),
  addUserRoleId: id => useUserRoleListStore().addUserRoleId(id),
})

import { $const } from '@/base/constants'
import type { Flag } from '@/api/records/common'
import type { GroupNotification } from '@/api/records/group'
import type { FestivePack } from '@/api/records/item'
import type { Post } from '@/api/records/post'
import type { Kind, Route } from '@/host/pages'
import type { TabBarSettings } from '@/host/tab-bar'
import type {
  ApplicationQuery,
  AvatarQuery,
  BondApplicationQuery,
  BondCardQuery,
  BondReleaseQuery,
  ChatQuery,
  CollectionInviteQuery,
  CollectionPostsQuery,
  CollectionQuery,
  CropQuery,
  FriendListQuery,
  FriendRequestQuery,
  GalleryQuery,
  GameQuery,
  GivenItem,
  GroupChatQuery,
  GroupJoinQuery,
  GroupProfileQuery,
  GroupTitleQuery,
  MuteQuery,
  OwnAvatarQuery,
  PostQuery,
  PublishQuery,
  RedPacketDetailQuery,
  RedPacketQuery,
  ReportQuery,
  RoleByWorkQuery,
  RoleChoiceQuery,
  RoleFormQuery,
  RoleKind,
  RoleQuery,
  SceneQuery,
} from './queries'

/** Opened first, at every start and after a tap on a push message. */
export const ENTRY_PAGE = 'pages/common/index'
export const LOGIN_PAGE = 'pages/common/login'
export const GAME_PAGE = 'pages/game/yousay-iguess'

/** A page with what it is opened with, which only the type check knows. */
interface Page<Query extends object> extends Omit<Route, 'path'> {
  query?: Query
}
type Options<Query extends object> = Omit<Route, 'path' | 'ownWords'> & { ownWords?: (keyof Query & string)[] }

const page = <Query extends object = object>(options: Options<Query> = {}): Page<Query> => options
const tabPage = (tab: number, options: Omit<Route, 'path'>): Page<object> & { tab: number } => ({ ...options, tab })

/** Every page of the app, by its path; its component lies under the same path in `src/`. */
const table = {
  'pages/common/index': page({ title: '云栖屿App', quit: true }),
  'pages/common/debug': page({ title: '调试' }),
  'pages/common/cos-upload': page(),
  'pages/common/login': page<{ fromUrl?: string; routeType?: Kind; force?: boolean }>({ title: '登录', passing: true }),
  'pages/common/choose-publish': page({ title: '选择', animation: 'fade', transparent: true }),
  'pages/common/jubao': page<ReportQuery>(),
  'pages/common/webview': page<{ url: string }>(),
  'pages/common/components/u-avatar-cropper/u-avatar-cropper': page<CropQuery>({
    title: '头像裁剪',
  }),
  'pages/common/prop-store': page<{ type?: number; itemId?: string }>(),

  'pages/test/gallery': page<GalleryQuery>({
    title: '组件',
    keyboard: 'pan',
  }),
  'pages/test/test-inline-clamp': page({ title: '文本截断测试' }),
  'pages/test/reveal-card-demo': page({ title: '翻卡效果演示' }),
  'pages/test/canvas-poster-demo': page({ title: 'Canvas 海报生成示例' }),

  'pages/guide/guide-welcome': page(),
  'pages/guide/guide-personal-info': page(),
  'pages/guide/guide-ip-select': page(),
  'pages/guide/guide-welcome-new': page(),
  'pages/guide/guide-social-card': page(),
  'pages/guide/guide-auto-chat': page(),

  'pages/star/star-home': tabPage(1, { title: '星球首页', quit: true, noScroll: true, keyboard: 'pan' }),
  'pages/star/star-guide-video': page(),
  'pages/star/star-guide-task': page({ noSwipeBack: true }),
  'pages/star/star-guide-chat': page<{ tbTaskId: string; tbTaskStatus: 1 | 2 | 3; qib: number }>({ noSwipeBack: true }),
  'pages/star/star-post-detail': page<PostQuery>({ noScroll: true, keyboard: 'pan' }),
  'pages/star/star-video-detail': page<PostQuery>({ noScroll: true, keyboard: 'pan' }),
  'pages/star/star-publish': page<PublishQuery>({ noScroll: true, keyboard: 'pan' }),
  'pages/star/star-publish-planet': page<{ planetId?: string }>(),
  'pages/star/star-like-list': page<{ id: string }>(),
  'pages/star/star-msg-list': page<{ userRoleId?: string }>({ noScroll: true, keyboard: 'pan' }),
  'pages/star/star-topic-post-list': page<{ topic: string }>(),
  'pages/star/star-cp-post-list': page<{ cpId: string }>(),
  'pages/star/star-switch': page(),
  'pages/star/star-search-list': page({ animation: 'none' }),
  'pages/star/star-topic-search': page(),
  'pages/star/star-apply-confrim': page<{ icon?: string }>(),
  'pages/star/star-apply-new': page(),
  'pages/star/star-detail': page<{ id: string }>(),

  'pages/kuolie/kuolie-explore': tabPage(2, { title: '扩列首页', quit: true }),
  'pages/kuolie/kuolie-match': page<{ prechecked?: 1 }>(),
  'pages/kuolie/kuolie-search-list': page<{ crewType?: 1 | 2 }>(),
  'pages/kuolie/kuolie-crew-publish': page(),
  'pages/kuolie/kuolie-add-friend': page<FriendRequestQuery>(),
  'pages/kuolie/kuolie-search': page<{ togroup?: 1 | 2 }>(),
  'pages/kuolie/kuolie-search-user-list': page<{ keyword: string }>(),
  'pages/kuolie/kuolie-hello-list': page<{ source?: 'kuolie' }>(),
  'pages/kuolie/kuolie-activity': page<{ url: string }>(),
  'pages/kuolie/kuolie-rankingList': page<{ tabIndex?: 0 | 1 | 2 | 3 | 4 }>(),
  'pages/kuolie/kuolie-script-list': page(),
  'pages/kuolie/kuolie-script-detail': page<{ id: string }>({ noScroll: true, keyboard: 'pan' }),
  'pages/kuolie/kuolie-script-read': page<{ storyId: string }>({ noScroll: true }),

  'pages/chat/chat-home': tabPage(0, { title: '聊天首页', quit: true }),
  'pages/chat/chat-search': page(),
  'pages/chat/chat-friend-notify-list': page(),
  'pages/chat/chat-aggregate-new-friends': page(),
  'pages/chat/chat-group-notify-list': page(),
  'pages/chat/chat-group-join': page<GroupJoinQuery>(),
  'pages/chat/chat-group-notify-detail': page<{ content: GroupNotification }>(),
  'pages/chat/chat-choose-groupleader': page(),
  'pages/chat/chat-choose-grouprRecommend': page<{ sid: string }>(),
  'pages/chat/chat-choose-grouprole': page<{ sid: string; from?: string }>(),
  'pages/chat/chat-friend-relation': page<{ meRoleId: string; peerRoleId: string }>(),
  'pages/chat/chat-friend-relation-rule': page(),
  'pages/chat/chat-choose-grouprolelist': page<{ id: string }>(),
  'pages/chat/chat-choose-tuichugrouprole': page<{ id: string }>(),
  'pages/chat/chat-groupmember': page<{ id: string; isAdmin: Flag; isOwner: Flag }>(),
  'pages/chat/chat-choose-member': page<{ groupId: string; meRoleId: string; senderUserId: string }>(),
  'pages/chat/chat-Prohibitionmember': page<MuteQuery>(),
  'pages/chat/chat-create-group': page<{ type?: 1; id?: string }>(),
  'pages/chat/chat-friend-list': page<FriendListQuery>(),
  'pages/chat/chat-friend-list-choose-multiple': page<{ gift: GivenItem }>(),
  'pages/chat/chat-system-notify-list': page<{ sid: string }>(),
  'pages/chat/chat-official-message-list': page<{ accountId: string }>(),
  'pages/chat/chat-activity-notify-list': page(),
  'pages/chat/chat-activity-detail': page<{ id: string }>(),
  'pages/chat/chat-c2c': page<ChatQuery>({
    noScroll: true,
    keyboard: 'pan',
    ownWords: ['nickname', 'chatObj', 'question'],
  }),
  'pages/chat/chat-c2c-detail': page<{ peerId: string; meId: string; nickname?: string; hello?: Flag }>({
    ownWords: ['nickname'],
  }),
  'pages/chat/immersion-scene-edit': page<SceneQuery>(),
  'pages/chat/immersion-play-description': page(),
  'pages/chat/chat-c2c-search-by-keyword': page<{ roleSessionId: string; keyword?: string }>(),
  'pages/chat/chat-c2c-search-by-date': page<{ roleSessionId: string }>(),
  'pages/chat/chat-c2cgroup': page<GroupChatQuery>({
    noScroll: true,
    keyboard: 'pan',
    ownWords: ['groupName', 'memberCount'],
  }),
  'pages/chat/chat-c2cgroup-detail': page<{ peerId: string; meId: string }>(),
  'pages/chat/chat-c2cgroup-notice': page<{ id: string; isAdmin: Flag }>(),
  'pages/chat/chat-message-select': page({ noScroll: true }),
  'pages/chat/chat-message-select-renderjs': page({ noScroll: true }),
  'pages/chat/chat-c2cgroup-materials': page<GroupProfileQuery>(),
  'pages/chat/chat-c2cgroup-titlemanage': page<{ id: string; meid: string; isOwner: Flag }>(),
  'pages/chat/chat-c2cgroup-titleset': page<{ id: string; meid: string }>(),
  'pages/chat/chat-c2cgroup-titleinput': page<GroupTitleQuery>(),
  'pages/chat/chat-c2cgroup-transfer': page<{ id: string; isOwner: Flag }>(),
  'pages/chat/chat-custom-emoji': page({ noScroll: true }),
  'pages/chat/chat-c2cgroup-notice-detail': page<{ id: string }>(),

  'pages/my/my-badge': page(),
  'pages/my/my-badge-wall': page<{ hasNewWall?: Flag }>(),
  'pages/my/my-badge-info': page<{ wallDesc?: string }>(),
  'pages/my/my-achievement': page(),
  'pages/my/my-home': tabPage(3, { title: '我的', quit: true }),
  'pages/my/my-child-model': page(),
  'pages/my/my-child-model-psw': page<{ title: '设置模式' | '修改密码' }>(),
  'pages/my/my-child-model-find-psw': page(),
  'pages/my/my-makeup': page<{ tab?: 'title' }>(),
  'pages/my/my-feedback': page(),
  'pages/my/my-user-agreement': page(),
  'pages/my/my-user-privacy': page(),
  'pages/my/my-privacy': page(),
  'pages/my/my-privacy-list': page<{ type: 'shield' | 'not-view' }>(),
  'pages/my/my-payment-agreement': page(),
  'pages/my/my-setting': page(),
  'pages/my/my-ai': page({ noScroll: true }),
  'pages/my/my-history': page(),
  'pages/my/account-safety': page(),
  'pages/my/shipping-address-edit': page(),
  'pages/my/real-name-auth': page(),
  'pages/my/account-logoff-notice': page(),
  'pages/my/my-friendCircle': page(),
  'pages/my/my-task-list': page<{ navIndex?: 0 | 1; currentNewbieDay?: number; postId?: string }>(),
  'pages/my/my-newbie-task': page<{ taskType?: 1 | 2; haveMaster?: string }>(),
  'pages/my/my-grade-list': page<{ meroleid?: string }>(),
  'pages/my/my-theme-switch': page(),
  'pages/my/my-qib-charge': page(),
  'pages/my/my-wallet': page(),
  'pages/my/my-wallet-log': page(),
  'pages/my/my-qib-store': page(),
  'pages/my/my-qib-detail': page(),
  'pages/my/my-prop-list': page(),
  'pages/my/my-prop-log-list': page(),
  'pages/my/my-card': page(),
  'pages/my/my-card-new': page<{ showGuide?: string }>(),
  'pages/my/my-card-edit': page(),
  'pages/my/my-card-edit-sign': page<{ signText?: string }>(),
  'pages/my/my-card-edit-tags': page(),
  'pages/my/my-card-edit-motto': page<{ signatureTitle?: string; signatureContent?: string }>(),
  'pages/my/my-prop-confirm': page<{ item: GivenItem }>(),
  'pages/my/my-bag': page(),
  'pages/my/my-festive-gift-use': page<{ item: FestivePack }>(),
  'pages/my/my-gift-record': page(),
  'pages/my/my-love-witness': page<{ authorRoleId: string; meid?: string }>(),

  'pages/role/role-choose': page<RoleByWorkQuery>(),
  'pages/role/role-detail': page<RoleQuery>(),
  'pages/role/role-choose-new': page<RoleByWorkQuery>(),
  'pages/role/role-choose-horizontal-division': page<RoleChoiceQuery>(),
  'pages/role/role-choose-force': page<RoleByWorkQuery>(),
  'pages/role/role-apply-new': page(),
  'pages/role/role-create-type-select': page<{ type?: RoleKind }>(),
  'pages/role/role-create-form-step': page<RoleFormQuery>(),
  'pages/role/role-apply-list': page<{ type?: RoleKind }>(),
  'pages/role/role-apply-new-oc': page<{ c1: string; c2: string }>(),
  'pages/role/role-apply-confirm': page<{ icon: string }>(),
  'pages/role/role-home': page<{ id: string; addSource?: number }>(),
  'pages/role/role-card': page<{ id: string; labelNames?: string[] }>({ animation: 'none' }),
  'pages/role/role-edit': page<{ id?: string }>(),
  'pages/role/role-topic-preference-edit': page<{ type?: 1 | 2 }>(),
  'pages/role/role-setting': page<{ id: string; meid?: string; nickname?: string }>({ ownWords: ['nickname'] }),
  'pages/role/role-post-record': page<{ postId: string }>(),
  'pages/role/role-avatar-list': page<AvatarQuery>(),
  'pages/role/role-upload-avatar': page<AvatarQuery>(),
  'pages/role/role-avatar-examine': page(),
  'pages/role/role-choose-avatar': page<OwnAvatarQuery>(),
  'pages/role/role-create-collection': page<{
    type: 1 | 2
    id?: string
    from?: 'publish' | 'myHome'
    userRoleId?: string
  }>(),
  'pages/role/role-collection-invite': page<CollectionInviteQuery>(),
  'pages/role/role-collection-list': page<CollectionQuery>(),
  'pages/role/role-collection-read': page<{ postListId: string; userRoleId?: string; title?: string }>({
    noScroll: true,
    keyboard: 'pan',
  }),
  'pages/role/role-collection-sort': page<{ userRoleId?: string }>(),
  'pages/role/role-collection-post-sort': page<{ postListId: string; userRoleId?: string }>(),
  'pages/role/role-collection-timelist': page<{ time: string; userRoleId: string }>(),
  'pages/role/role-create-collection-list': page<{ content: { id: string; pusharr: Pick<Post, 'id'>[] } }>(),
  'pages/role/role-collection-manage': page<CollectionPostsQuery>(),

  'pages/game/yousay-iguess': page<GameQuery>({ noScroll: true, keyboard: 'pan' }),

  'pages/red-packet/red-packet-record': page<{ userRoleId: string }>(),
  'pages/red-packet/send-red-packet': page<RedPacketQuery>(),
  'pages/red-packet/send-red-packet-detail': page<RedPacketDetailQuery>(),

  'pages/bonds/bond-witness': page<{ id: string }>(),
  'pages/bonds/bond-album-detail': page<BondCardQuery>(),
  'pages/bonds/bond-detail': page<{ bondRelationId: string }>(),
  'pages/bonds/bond-card-promotion': page<{ bondRelationId: string; isopenGiftModel?: 1; type?: 3 }>(),
  'pages/bonds/bond-card-edit': page<{ bondRelationId: string }>(),
  'pages/bonds/bond-release': page<BondReleaseQuery>(),
  'pages/bonds/bond-agreement': page<{ rescissionDescStr?: string }>(),

  'pages/follows/follows-home': page<{ id: string; type?: 1 | 2 | 3 }>(),

  'pages/relationship/relationship-apply': page<BondApplicationQuery>(),

  'pages/apprentice/apprentice-apply': page<ApplicationQuery & { source?: 1 | 2 }>({ keyboard: 'pan' }),
  'pages/apprentice/apprentice-witness': page<{ id: string }>(),
  'pages/apprentice/apprentice-detail': page<{ masterId: string }>(),
  'pages/apprentice/apprentice-release': page<{ masterDiscipleId: string; type?: 1 | 2 }>(),
  'pages/apprentice/apprentice-platform': page<{ platform?: 'kuolie'; tab?: 'master' | 'disciple' }>(),

  'pages/bodyDeduction/bodyDeduction-home': page<{ roleId: string }>(),
  'pages/bodyDeduction/bodyDeduction-rankingList': page<{ roleId: string }>(),
}

export type Pages = typeof table
export type Path = keyof Pages
export type TabPath = { [P in Path]: Pages[P] extends { tab: number } ? P : never }[Path]

/** Users have no business there, and no web page leads there. */
export const isForDevelopers = (path: string) => /^pages\/(test\/|common\/(debug|cos-upload)$)/.test(path)

/** One helps to find out on a user's own phone why texts are cut wrongly there. */
const isLeftOut = (path: string) =>
  $const.env === 'prod' && isForDevelopers(path) && path !== 'pages/test/test-inline-clamp'

export const routes: Route[] = Object.entries(table)
  .filter(([path]) => !isLeftOut(path))
  .map(([path, options]) => ({ path, ...options }))

/** In the colours of the light theme, which the app takes over when it starts. */
export const tabBarSettings: TabBarSettings = {
  style: { color: '#474B4D', selectedColor: '#CF4630', backgroundColor: '#FFF', borderStyle: 'black' },
  items: [
    { label: '消息', page: 'pages/chat/chat-home', icon: '/static/chat.png', selectedIcon: '/static/chat_active.png' },
    { label: '星球', page: 'pages/star/star-home', icon: '/static/star.png', selectedIcon: '/static/star_active.png' },
    {
      label: '探索',
      page: 'pages/kuolie/kuolie-explore',
      icon: '/static/plus.png',
      selectedIcon: '/static/plus_active.png',
    },
    { label: '我', page: 'pages/my/my-home', icon: '/static/my.png', selectedIcon: '/static/my_active.png' },
  ],
  middle: { width: 75, height: 47, icon: '/static/publish.png' },
}

export const isTabPage = (route: string) => tabBarSettings.items.some(({ page }) => page === route)

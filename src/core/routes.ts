import type { ClosedToTeens } from '@/base/teen-mode'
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
  /** Whether teens have it, or why not: it publishes, takes money, or leads to people who are no friends. */
  teens: true | ClosedToTeens
}
type Options<Query extends object> = Omit<Page<Query>, 'query' | 'ownWords'> & { ownWords?: (keyof Query & string)[] }

const page = <Query extends object = object>(options: Options<Query>): Page<Query> => options
const tabPage = (tab: number, options: Options<object>): Page<object> & { tab: number } => ({ ...options, tab })

/** Every page of the app, by its path; its component lies under the same path in `src/`. */
const table = {
  'pages/common/index': page({ teens: true, title: '云栖屿App', quit: true }),
  'pages/common/debug': page({ teens: true, title: '调试' }),
  'pages/common/cos-upload': page({ teens: true }),
  'pages/common/login': page<{ fromUrl?: string; routeType?: Kind; force?: boolean }>({
    teens: true,
    title: '登录',
    passing: true,
  }),
  'pages/common/choose-publish': page({ teens: 'publishing', title: '选择', animation: 'fade', transparent: true }),
  'pages/common/jubao': page<ReportQuery>({ teens: true }),
  'pages/common/webview': page<{ url: string }>({ teens: true }),
  'pages/common/components/u-avatar-cropper/u-avatar-cropper': page<CropQuery>({ teens: true, title: '头像裁剪' }),
  'pages/common/prop-store': page<{ type?: number; itemId?: string }>({ teens: true }),

  'pages/test/gallery': page<GalleryQuery>({ teens: true, title: '组件', keyboard: 'pan' }),
  'pages/test/test-inline-clamp': page({ teens: true, title: '文本截断测试' }),
  'pages/test/reveal-card-demo': page({ teens: true, title: '翻卡效果演示' }),
  'pages/test/canvas-poster-demo': page({ teens: true, title: 'Canvas 海报生成示例' }),

  'pages/guide/guide-welcome': page({ teens: true, passing: true }),
  'pages/guide/guide-personal-info': page({ teens: true, passing: true }),
  'pages/guide/guide-ip-select': page({ teens: true }),
  'pages/guide/guide-welcome-new': page({ teens: true, passing: true }),
  'pages/guide/guide-social-card': page({ teens: true, passing: true }),
  'pages/guide/guide-auto-chat': page({ teens: true, passing: true }),

  'pages/star/star-home': tabPage(1, {
    teens: 'strangers',
    title: '星球首页',
    quit: true,
    noScroll: true,
    keyboard: 'pan',
  }),
  'pages/star/star-guide-video': page({ teens: true }),
  'pages/star/star-guide-task': page({ teens: true, noSwipeBack: true }),
  'pages/star/star-guide-chat': page<{ tbTaskId: string; tbTaskStatus: 1 | 2 | 3; qib: number }>({
    teens: true,
    noSwipeBack: true,
  }),
  'pages/star/star-post-detail': page<PostQuery>({ teens: true, noScroll: true, keyboard: 'pan' }),
  'pages/star/star-video-detail': page<PostQuery>({ teens: true, noScroll: true, keyboard: 'pan' }),
  'pages/star/star-publish': page<PublishQuery>({ teens: 'publishing', noScroll: true, keyboard: 'pan' }),
  'pages/star/star-publish-planet': page<{ planetId?: string }>({ teens: 'publishing' }),
  'pages/star/star-like-list': page<{ id: string }>({ teens: true }),
  'pages/star/star-msg-list': page<{ userRoleId?: string }>({ teens: true, noScroll: true, keyboard: 'pan' }),
  'pages/star/star-topic-post-list': page<{ topic: string }>({ teens: 'strangers' }),
  'pages/star/star-cp-post-list': page<{ cpId: string }>({ teens: 'strangers' }),
  'pages/star/star-switch': page({ teens: 'strangers' }),
  'pages/star/star-search-list': page({ teens: 'strangers', animation: 'none' }),
  'pages/star/star-topic-search': page({ teens: 'strangers' }),
  'pages/star/star-apply-confrim': page<{ icon?: string }>({ teens: 'publishing' }),
  'pages/star/star-apply-new': page({ teens: 'publishing' }),
  'pages/star/star-detail': page<{ id: string }>({ teens: 'strangers' }),

  'pages/kuolie/kuolie-explore': tabPage(2, { teens: 'strangers', title: '扩列首页', quit: true }),
  'pages/kuolie/kuolie-match': page<{ prechecked?: 1 }>({ teens: 'strangers' }),
  'pages/kuolie/kuolie-search-list': page<{ crewType?: 1 | 2 }>({ teens: 'strangers' }),
  'pages/kuolie/kuolie-crew-publish': page({ teens: 'publishing' }),
  'pages/kuolie/kuolie-add-friend': page<FriendRequestQuery>({ teens: true }),
  'pages/kuolie/kuolie-search': page<{ togroup?: 1 | 2 }>({ teens: 'strangers' }),
  'pages/kuolie/kuolie-search-user-list': page<{ keyword: string }>({ teens: 'strangers' }),
  'pages/kuolie/kuolie-hello-list': page<{ source?: 'kuolie' }>({ teens: 'strangers' }),
  'pages/kuolie/kuolie-activity': page<{ url: string }>({ teens: true }),
  'pages/kuolie/kuolie-rankingList': page<{ tabIndex?: 0 | 1 | 2 | 3 | 4 }>({ teens: 'strangers' }),
  'pages/kuolie/kuolie-script-list': page({ teens: 'strangers' }),
  'pages/kuolie/kuolie-script-detail': page<{ id: string }>({ teens: 'strangers', noScroll: true, keyboard: 'pan' }),
  'pages/kuolie/kuolie-script-read': page<{ storyId: string }>({ teens: 'strangers', noScroll: true }),

  'pages/chat/chat-home': tabPage(0, { teens: true, title: '聊天首页', quit: true }),
  'pages/chat/chat-search': page({ teens: true }),
  'pages/chat/chat-friend-notify-list': page({ teens: true }),
  'pages/chat/chat-aggregate-new-friends': page({ teens: true }),
  'pages/chat/chat-group-notify-list': page({ teens: true }),
  'pages/chat/chat-group-join': page<GroupJoinQuery>({ teens: 'strangers' }),
  'pages/chat/chat-group-notify-detail': page<{ content: GroupNotification }>({ teens: true }),
  'pages/chat/chat-choose-groupleader': page({ teens: true }),
  'pages/chat/chat-choose-grouprRecommend': page<{ sid: string }>({ teens: true }),
  'pages/chat/chat-choose-grouprole': page<{ sid: string; from?: string }>({ teens: true }),
  'pages/chat/chat-friend-relation': page<{ meRoleId: string; peerRoleId: string }>({ teens: true }),
  'pages/chat/chat-friend-relation-rule': page({ teens: true }),
  'pages/chat/chat-choose-grouprolelist': page<{ id: string }>({ teens: true }),
  'pages/chat/chat-choose-tuichugrouprole': page<{ id: string }>({ teens: true }),
  'pages/chat/chat-groupmember': page<{ id: string; isAdmin: Flag; isOwner: Flag }>({ teens: true }),
  'pages/chat/chat-choose-member': page<{ groupId: string; meRoleId: string; senderUserId: string }>({ teens: true }),
  'pages/chat/chat-Prohibitionmember': page<MuteQuery>({ teens: true }),
  'pages/chat/chat-create-group': page<{ type?: 1; id?: string }>({ teens: 'publishing' }),
  'pages/chat/chat-friend-list': page<FriendListQuery>({ teens: true }),
  'pages/chat/chat-friend-list-choose-multiple': page<{ gift: GivenItem }>({ teens: true }),
  'pages/chat/chat-system-notify-list': page<{ sid: string }>({ teens: true }),
  'pages/chat/chat-official-message-list': page<{ accountId: string }>({ teens: true }),
  'pages/chat/chat-activity-notify-list': page({ teens: true }),
  'pages/chat/chat-activity-detail': page<{ id: string }>({ teens: true }),
  'pages/chat/chat-c2c': page<ChatQuery>({
    teens: true,
    noScroll: true,
    keyboard: 'pan',
    ownWords: ['nickname', 'chatObj', 'question'],
  }),
  'pages/chat/chat-c2c-detail': page<{ peerId: string; meId: string; nickname?: string; hello?: Flag }>({
    teens: true,
    ownWords: ['nickname'],
  }),
  'pages/chat/immersion-scene-edit': page<SceneQuery>({ teens: true }),
  'pages/chat/immersion-play-description': page({ teens: true }),
  'pages/chat/chat-c2c-search-by-keyword': page<{ roleSessionId: string; keyword?: string }>({ teens: true }),
  'pages/chat/chat-c2c-search-by-date': page<{ roleSessionId: string }>({ teens: true }),
  'pages/chat/chat-c2cgroup': page<GroupChatQuery>({
    teens: true,
    noScroll: true,
    keyboard: 'pan',
    ownWords: ['groupName', 'memberCount'],
  }),
  'pages/chat/chat-c2cgroup-detail': page<{ peerId: string; meId: string }>({ teens: true }),
  'pages/chat/chat-c2cgroup-notice': page<{ id: string; isAdmin: Flag }>({ teens: true }),
  'pages/chat/chat-message-select': page({ teens: true, noScroll: true }),
  'pages/chat/chat-message-select-renderjs': page({ teens: true, noScroll: true }),
  'pages/chat/chat-c2cgroup-materials': page<GroupProfileQuery>({ teens: true }),
  'pages/chat/chat-c2cgroup-titlemanage': page<{ id: string; meid: string; isOwner: Flag }>({ teens: true }),
  'pages/chat/chat-c2cgroup-titleset': page<{ id: string; meid: string }>({ teens: true }),
  'pages/chat/chat-c2cgroup-titleinput': page<GroupTitleQuery>({ teens: true }),
  'pages/chat/chat-c2cgroup-transfer': page<{ id: string; isOwner: Flag }>({ teens: true }),
  'pages/chat/chat-custom-emoji': page({ teens: true, noScroll: true }),
  'pages/chat/chat-c2cgroup-notice-detail': page<{ id: string }>({ teens: true }),

  'pages/my/my-badge': page({ teens: true }),
  'pages/my/my-badge-wall': page<{ hasNewWall?: Flag }>({ teens: true }),
  'pages/my/my-badge-info': page<{ wallDesc?: string }>({ teens: true }),
  'pages/my/my-achievement': page({ teens: true }),
  'pages/my/my-home': tabPage(3, { teens: true, title: '我的', quit: true }),
  'pages/my/my-child-model': page({ teens: true }),
  'pages/my/my-child-model-psw': page<{ title: '设置模式' | '修改密码' }>({ teens: true }),
  'pages/my/my-child-model-find-psw': page({ teens: true }),
  'pages/my/my-makeup': page<{ tab?: 'title' }>({ teens: true }),
  'pages/my/my-feedback': page({ teens: true }),
  'pages/my/my-user-agreement': page({ teens: true }),
  'pages/my/my-user-privacy': page({ teens: true }),
  'pages/my/my-privacy': page({ teens: true }),
  'pages/my/my-privacy-list': page<{ type: 'shield' | 'not-view' }>({ teens: true }),
  'pages/my/my-payment-agreement': page({ teens: true }),
  'pages/my/my-setting': page({ teens: true }),
  'pages/my/my-ai': page({ teens: true, noScroll: true }),
  'pages/my/my-history': page({ teens: true }),
  'pages/my/account-safety': page({ teens: true }),
  'pages/my/shipping-address-edit': page({ teens: true }),
  'pages/my/real-name-auth': page({ teens: true }),
  'pages/my/account-logoff-notice': page({ teens: true }),
  'pages/my/my-friendCircle': page({ teens: true }),
  'pages/my/my-task-list': page<{ navIndex?: 0 | 1; currentNewbieDay?: number; postId?: string }>({ teens: true }),
  'pages/my/my-newbie-task': page<{ taskType?: 1 | 2; haveMaster?: string }>({ teens: true }),
  'pages/my/my-grade-list': page<{ meroleid?: string }>({ teens: true }),
  'pages/my/my-theme-switch': page({ teens: true }),
  'pages/my/my-qib-charge': page({ teens: true }),
  'pages/my/my-wallet': page({ teens: true }),
  'pages/my/my-wallet-log': page({ teens: true }),
  'pages/my/my-qib-store': page({ teens: true }),
  'pages/my/my-qib-detail': page({ teens: true }),
  'pages/my/my-prop-list': page({ teens: true }),
  'pages/my/my-prop-log-list': page({ teens: true }),
  'pages/my/my-card': page({ teens: true }),
  'pages/my/my-card-new': page<{ showGuide?: string }>({ teens: true }),
  'pages/my/my-card-edit': page({ teens: true }),
  'pages/my/my-card-edit-sign': page<{ signText?: string }>({ teens: 'publishing' }),
  'pages/my/my-card-edit-tags': page({ teens: true }),
  'pages/my/my-card-edit-motto': page<{ signatureTitle?: string; signatureContent?: string }>({ teens: 'publishing' }),
  'pages/my/my-prop-confirm': page<{ item: GivenItem }>({ teens: true }),
  'pages/my/my-bag': page({ teens: true }),
  'pages/my/my-festive-gift-use': page<{ item: FestivePack }>({ teens: true }),
  'pages/my/my-gift-record': page({ teens: true }),
  'pages/my/my-love-witness': page<{ authorRoleId: string; meid?: string }>({ teens: true }),

  'pages/role/role-choose': page<RoleByWorkQuery>({ teens: true }),
  'pages/role/role-detail': page<RoleQuery>({ teens: true }),
  'pages/role/role-choose-new': page<RoleByWorkQuery>({ teens: true }),
  'pages/role/role-choose-horizontal-division': page<RoleChoiceQuery>({ teens: true }),
  'pages/role/role-choose-force': page<RoleByWorkQuery>({ teens: true }),
  'pages/role/role-apply-new': page({ teens: 'publishing' }),
  'pages/role/role-create-type-select': page<{ type?: RoleKind }>({ teens: 'publishing' }),
  'pages/role/role-create-form-step': page<RoleFormQuery>({ teens: 'publishing' }),
  'pages/role/role-apply-list': page<{ type?: RoleKind }>({ teens: true }),
  'pages/role/role-apply-new-oc': page<{ c1: string; c2: string }>({ teens: 'publishing' }),
  'pages/role/role-apply-confirm': page<{ icon: string }>({ teens: 'publishing' }),
  'pages/role/role-home': page<{ id: string; addSource?: number }>({ teens: true }),
  'pages/role/role-card': page<{ id: string; labelNames?: string[] }>({ teens: 'strangers', animation: 'none' }),
  'pages/role/role-starValue': page<{
    id: string
    roleHeadIcon?: string
    roleName?: string
    starlightValue?: number
  }>({ teens: true }),
  'pages/role/role-edit': page<{ id?: string }>({ teens: true }),
  'pages/role/role-topic-preference-edit': page<{ type?: 1 | 2 }>({ teens: 'publishing' }),
  'pages/role/role-setting': page<{ id: string; meid?: string; nickname?: string }>({
    teens: true,
    ownWords: ['nickname'],
  }),
  'pages/role/role-post-record': page<{ postId: string }>({ teens: true }),
  'pages/role/role-avatar-list': page<AvatarQuery>({ teens: true }),
  'pages/role/role-upload-avatar': page<AvatarQuery>({ teens: 'publishing' }),
  'pages/role/role-avatar-examine': page({ teens: true }),
  'pages/role/role-choose-avatar': page<OwnAvatarQuery>({ teens: true }),
  'pages/role/role-create-collection': page<{
    type: 1 | 2
    id?: string
    from?: 'publish' | 'myHome'
    userRoleId?: string
  }>({ teens: 'publishing' }),
  'pages/role/role-collection-invite': page<CollectionInviteQuery>({ teens: true }),
  'pages/role/role-collection-list': page<CollectionQuery>({ teens: true }),
  'pages/role/role-collection-read': page<{ postListId: string; userRoleId?: string; title?: string }>({
    teens: true,
    noScroll: true,
    keyboard: 'pan',
  }),
  'pages/role/role-collection-sort': page<{ userRoleId?: string }>({ teens: true }),
  'pages/role/role-collection-post-sort': page<{ postListId: string; userRoleId?: string }>({ teens: true }),
  'pages/role/role-collection-timelist': page<{ time: string; userRoleId: string }>({ teens: true }),
  'pages/role/role-create-collection-list': page<{ content: { id: string; pusharr: Pick<Post, 'id'>[] } }>({
    teens: 'publishing',
  }),
  'pages/role/role-collection-manage': page<CollectionPostsQuery>({ teens: true }),

  'pages/game/yousay-iguess': page<GameQuery>({ teens: true, noScroll: true, keyboard: 'pan' }),

  'pages/red-packet/red-packet-record': page<{ userRoleId: string }>({ teens: true }),
  'pages/red-packet/send-red-packet': page<RedPacketQuery>({ teens: 'paying' }),
  'pages/red-packet/send-red-packet-detail': page<RedPacketDetailQuery>({ teens: true }),

  'pages/bonds/bond-witness': page<{ id: string }>({ teens: true }),
  'pages/bonds/bond-album-detail': page<BondCardQuery>({ teens: true }),
  'pages/bonds/bond-detail': page<{ bondRelationId: string }>({ teens: true }),
  'pages/bonds/bond-card-promotion': page<{ bondRelationId: string; isopenGiftModel?: 1; type?: 3 }>({ teens: true }),
  'pages/bonds/bond-card-edit': page<{ bondRelationId: string }>({ teens: true }),
  'pages/bonds/bond-release': page<BondReleaseQuery>({ teens: true }),
  'pages/bonds/bond-agreement': page<{ rescissionDescStr?: string }>({ teens: true }),

  'pages/follows/follows-home': page<{ id: string; type?: 1 | 2 | 3 }>({ teens: true }),

  'pages/relationship/relationship-apply': page<BondApplicationQuery>({ teens: true }),

  'pages/apprentice/apprentice-apply': page<ApplicationQuery & { source?: 1 | 2 }>({ teens: true, keyboard: 'pan' }),
  'pages/apprentice/apprentice-witness': page<{ id: string }>({ teens: true }),
  'pages/apprentice/apprentice-detail': page<{ masterId: string }>({ teens: true }),
  'pages/apprentice/apprentice-release': page<{ masterDiscipleId: string; type?: 1 | 2 }>({ teens: true }),
  'pages/apprentice/apprentice-platform': page<{ platform?: 'kuolie'; tab?: 'master' | 'disciple' }>({ teens: true }),

  'pages/bodyDeduction/bodyDeduction-home': page<{ roleId: string }>({ teens: 'strangers' }),
  'pages/bodyDeduction/bodyDeduction-rankingList': page<{ roleId: string }>({ teens: 'strangers' }),
}

export type Pages = typeof table
export type Path = keyof Pages
export type TabPath = { [P in Path]: Pages[P] extends { tab: number } ? P : never }[Path]

/** Users have no business there, and no web page leads there. */
export const isForDevelopers = (path: string) => /^pages\/(test\/|common\/(debug|cos-upload)$)/.test(path)

/** Released apps have no pages for developers but one, which tells why texts are cut wrongly on a user's phone. */
const isLeftOut = (path: string) =>
  $const.env === 'prod' && isForDevelopers(path) && path !== 'pages/test/test-inline-clamp'

/** Why teens don't have the page; undefined for those that they have. */
export function closedToTeens(path: string) {
  const { teens } = (table as Partial<Record<string, Page<object>>>)[path] ?? {}
  return teens === true ? undefined : teens
}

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

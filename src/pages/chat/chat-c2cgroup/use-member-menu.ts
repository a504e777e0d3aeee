import { chatApi } from '@/api'
import { GroupPermissionType } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { timeoutOrResolve } from '@/base/timing'
import { ps } from '@/core/navigation'
import { readFriends } from '@/core/relations'
import type { ShownRow } from '@/features/chat/shown-row'
import type { GiftReceiver } from '@/features/gifts/prompts'
import { ranksAbove, useMemberActions } from '@/features/groups/member-actions'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import type { GroupChat } from './use-group-chat'
import type { Mentioned } from './use-mentions'

/** In ms. The menu opens without them, and then offers no friendship. */
const FRIENDS_WITHIN = 1000

interface Options {
  mention(member: Mentioned): void
  giveGift(receiver: GiftReceiver): unknown
}

/** What a long press on the picture of a speaker offers. */
export function useMemberMenu(
  { group, roles, me, isOwner, isAdmin, refusal }: GroupChat,
  { mention, giveGift }: Options,
) {
  const { choose, deedsOf, isMuted } = useMemberActions(group.id)
  const { areFriends, isClosedToTeen, theme } = useUserStore()
  const icon = (name: string) => `/static/dark_theme/${name}-${theme.name === 'dark' ? 2 : 1}.png`

  /** Nobody turns to others where nothing can be said. */
  const toSay = <Choice>(...choices: Choice[]) => (refusal.value ? [] : choices)

  const openHome = ({ fromUserRoleId }: ShownRow) => ps.gotoUserRolePageById(fromUserRoleId)
  const homeOf = (row: ShownRow) => ({ name: '查看主页', img: icon('grzy'), act: () => openHome(row) })

  async function findMember({ fromUserRoleId, fromPid: keywords }: ShownRow) {
    const { data } = await chatApi.getGroupMemberList({ groupId: group.id, searchType: 1, keywords, pageSize: 100 })
    return data?.dataList.find(({ groupUser }) => sameId(groupUser.id, fromUserRoleId))
  }

  async function avatarLongpress(row: ShownRow) {
    const acting = me.value?.userroleid ?? ''
    const id = row.fromUserRoleId
    const home = homeOf(row)
    const askFriendship = () => pages.open('pages/kuolie/kuolie-add-friend', { id, meRoleId: acting })
    const friends = timeoutOrResolve({ fn: () => readFriends().catch(() => {}), timeout: FRIENDS_WITHIN })
    const [member] = await Promise.all([findMember(row), friends])
    const sid = genR2RSid([acting, id])
    const isStranger = areFriends(sid) === false && !isClosedToTeen(sid)
    const addFriend = isStranger ? [{ name: '加为好友', img: icon('add-f'), act: askFriendship }] : []
    if (!member || !me.value) return choose([home, ...addFriend])
    const { OWNER, ADMIN, MEMBER } = GroupPermissionType
    const permission = isOwner.value ? OWNER : isAdmin.value ? ADMIN : MEMBER
    const { mute, unmute, remove, sendPacket } = deedsOf(me.value, member)
    const silence = isMuted(member) ? { name: '解除禁言', act: unmute } : { name: '禁止发言', act: mute }
    await choose([
      ...toSay(
        { name: 'TA', img: icon('@'), act: () => mention(member.groupUser) },
        { name: '赠送礼物', img: icon('gift'), act: () => giveGift(member.groupUser) },
      ),
      home,
      ...toSay({ name: '专属红包', img: icon('gift'), act: sendPacket }),
      ...addFriend,
      ...(ranksAbove(permission, member.permissionType)
        ? [
            { ...silence, img: icon('msg-d') },
            { name: '移出群聊', img: icon('p'), act: remove },
          ]
        : []),
    ])
  }

  /** Another role of one's own may get a gift too. */
  async function offerOwn(row: ShownRow) {
    const role = roles.value?.find(({ userroleid }) => sameId(userroleid, row.fromUserRoleId))
    if (!role || role === me.value) return openHome(row)
    const { userroleid: id, userrolename: roleName, userpid: pid, userid: userId } = role
    await choose([
      homeOf(row),
      ...toSay({ name: '赠送礼物', img: icon('gift'), act: () => giveGift({ id, roleName, pid, userId }) }),
    ])
  }

  return {
    avatarClick: openHome,
    avatarLongpress: (row: ShownRow) => void avatarLongpress(row).catch(() => {}), // the user has been told why
    avatarLongpressMe: (row: ShownRow) => void offerOwn(row),
  }
}

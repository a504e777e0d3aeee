import { chatApi } from '@/api'
import { GroupPermissionType } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { ps } from '@/core/navigation'
import type { ShownRow } from '@/features/chat/shown-row'
import type { GiftReceiver } from '@/features/gifts/prompts'
import { useMemberActions } from '@/features/groups/member-actions'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import type { GroupChat } from './use-group-chat'
import type { Mentioned } from './use-mentions'

interface Options {
  mention(member: Mentioned): void
  giveGift(receiver: GiftReceiver): unknown
}

/** What a long press on the picture of a speaker offers. */
export function useMemberMenu({ group, roles, me, isOwner, isAdmin }: GroupChat, { mention, giveGift }: Options) {
  const { chooseActions } = usePageShell()
  const openActions = useMemberActions(group.id)
  const { friend } = useUserStore()

  const openHome = ({ fromUserRoleId }: ShownRow) => ps.gotoUserRolePageById(fromUserRoleId)

  async function findMember({ fromUserRoleId, fromPid: keywords }: ShownRow) {
    const { data } = await chatApi.getGroupMemberList({ groupId: group.id, searchType: 1, keywords, pageSize: 100 })
    return data?.dataList.find(({ groupUser }) => sameId(groupUser.id, fromUserRoleId))
  }

  async function avatarLongpress(row: ShownRow) {
    const acting = me.value?.userroleid ?? ''
    const id = row.fromUserRoleId
    const isFriend = friend.sids.includes(genR2RSid([acting, id]))
    const home = { name: '查看主页', act: () => openHome(row) }
    const addFriend = {
      name: '加为好友',
      act: () => pages.open('pages/kuolie/kuolie-add-friend', { id, meRoleId: acting }),
    }
    const forAnybody = isFriend ? [home] : [home, addFriend]
    const member = await findMember(row)
    if (!member || !acting) {
      const choice = await chooseActions({ items: forAnybody })
      return forAnybody.find(({ name }) => choice && name === choice.name)?.act()
    }
    const { OWNER, ADMIN, MEMBER } = GroupPermissionType
    const permission = isOwner.value ? OWNER : isAdmin.value ? ADMIN : MEMBER
    await openActions(member, permission, [
      { name: '@TA', act: () => mention(member.groupUser) },
      { name: '赠送礼物', act: () => giveGift(member.groupUser) },
      ...forAnybody,
    ])
  }

  /** Another role of one's own may get a gift too. */
  async function offerOwn(row: ShownRow) {
    const role = roles.value?.find(({ userroleid }) => sameId(userroleid, row.fromUserRoleId))
    if (!role || role === me.value) return openHome(row)
    const { userroleid: id, userrolename: roleName, userpid: pid, userid: userId } = role
    const items = [
      { name: '查看主页', act: () => openHome(row) },
      { name: '赠送礼物', act: () => giveGift({ id, roleName, pid, userId }) },
    ]
    const choice = await chooseActions({ items })
    items.find(({ name }) => choice && name === choice.name)?.act()
  }

  return {
    avatarClick: openHome,
    avatarLongpress: (row: ShownRow) => void avatarLongpress(row).catch(() => {}), // the user has been told why
    avatarLongpressMe: (row: ShownRow) => void offerOwn(row),
  }
}

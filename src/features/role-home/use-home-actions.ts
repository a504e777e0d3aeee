import { computed } from 'vue'
import { countVisit } from '@/api/count-event'
import { RoleChooserMode } from '@/base/enums'
import { pictureIn, withoutQuery } from '@/base/picture-address'
import { throttle } from '@/base/timing'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { useRolePicture } from '@/features/role-card/use-role-picture'
import { clipboard } from '@/host/app'
import { previewImages } from '@/host/media'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { editSignature } from './prompts'
import type { RoleHome } from './use-role-home'

const FROM_ALBUM = '从相册选择'
const RESTORE = '恢复默认背景图'

/** In set-up: what the picture and the profile of a home do, for its owner and for guests. */
export function useHomeActions(home: RoleHome, background: () => string, isThemed: () => boolean) {
  const { userRoleId, role, isSameUserRole } = home
  const { userRole: me } = useUserStore()
  const { askConfirm, chooseActions } = usePageShell()

  const { isUploading, changePicture } = useRolePicture(
    { scene: 'my_profile_background', width: 375, height: 274 },
    address => home.change({ headBg: pictureIn('thumbnail/750x750>', address) }),
  )

  async function restoreBackground() {
    try {
      await home.change({ isRecoverHead: 1 })
      toast(isThemed() ? '已恢复主题背景图' : '已恢复默认背景图')
    } catch (error) {
      toast((error as Error).message || '恢复默认背景图失败')
    }
  }

  async function tapBackground() {
    if (!isSameUserRole.value) return void previewImages([withoutQuery(background())], withoutQuery(background()))
    if (isUploading.value) return
    const choice = await chooseActions({ items: [{ name: FROM_ALBUM }, { name: RESTORE }] })
    const name = typeof choice === 'string' ? choice : choice?.name
    if (name === FROM_ALBUM) await changePicture()
    if (name === RESTORE) await restoreBackground()
  }

  const changeSignature = () =>
    editSignature({
      roleId: me.id,
      signature: role.value?.signature,
      save: signature => home.change({ signature }),
    })

  function openAvatar() {
    if (!role.value) return
    if (isSameUserRole.value) {
      void pages.open('pages/role/role-choose-avatar', { pathdata: { userRoleId, userRoleInfo: role.value } })
    } else void pages.open('pages/role/role-detail', { roleId: role.value.roleId, cb: RoleChooserMode.VIEW_ONLY })
  }

  async function copyPid() {
    if (!role.value?.pid) return
    await clipboard.write(role.value.pid)
    toast('复制成功', { ms: 2000 })
  }

  const ifMine = (open: () => unknown) => () => void (isSameUserRole.value && throttle(open))

  return {
    tapBackground: () => throttle(tapBackground),
    /** What the profile shows. */
    profile: computed(() => ({
      role: role.value!,
      currentTitle: home.currentTitle.value,
      likeTopics: home.likeTopics.value,
      dislikeTopics: home.dislikeTopics.value,
      remark: home.remark.value,
      isSameUserRole: isSameUserRole.value,
      isUserDeleted: home.isUserDeleted.value,
      isHidden: home.isHideRole.value,
    })),
    /** What its parts do. */
    on: {
      chooseAvatar: () => throttle(openAvatar),
      titleClick: ifMine(() => {
        countVisit('click_my_title')
        void pages.open('pages/my/my-makeup', { tab: 'title' })
      }),
      clickLevel: ifMine(() => pages.open('pages/my/my-grade-list', { meroleid: userRoleId })),
      noClick() {
        const who = isSameUserRole.value ? '您' : 'TA'
        toast(`${who}是第 ${role.value?.userNum} 个创建【${role.value?.roleName}】的人哦~`)
      },
      copyClick: copyPid,
      signatureClick: ifMine(changeSignature),
      starValueClick: () => throttle(() => pages.open('pages/my/my-love-witness', { authorRoleId: userRoleId })),
      goFollows: (type: 2 | 3) =>
        void (isSameUserRole.value && throttle(() => pages.open('pages/follows/follows-home', { id: me.id, type }))),
      async unfollowConfirm(unfollow: () => Promise<void>) {
        if (await askConfirm({ title: '温馨提示', content: '不再关注该用户吗？', confirmText: '确认' })) void unfollow()
      },
    },
  }
}

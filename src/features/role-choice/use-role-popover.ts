/*
 * Builds the menu at the moment of the tap: it measures the avatar, then hands the position and
 * three entries to the popover. No menu is kept between taps, so the theme in the icon paths and
 * the red dot are read afresh each time. An entry acts only when its `run` is called.
 */
import { useTemplateRef } from 'vue'
import { ps, type ChooserMode } from '@/core/navigation'
import { rect } from '@/host/layout'
import { pages } from '@/host/pages'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import type CPopover from '@/components/popover/c-popover.vue'

/** The menu of the current role, below its avatar `#myRoleHeadIcon`. The template holds `<c-popover ref="cpopoverRef">`. */
export function useRolePopover() {
  const cpopoverRef = useTemplateRef<InstanceType<typeof CPopover>>('cpopoverRef')
  const store = useUserStore()
  const redDots = useRedDotStore()
  const queryRectData = (id: string) => rect(`#${id}`)

  /** `cb` tells the role chooser what becomes of the pick. */
  async function clickRole(cb: ChooserMode = 0) {
    // Without a rectangle for the avatar there is nothing to hang the menu on, so the tap does
    // nothing.
    const pos = await queryRectData('myRoleHeadIcon')
    if (!pos) return
    const iconOf = (name: string) => `/static/dark_theme/icon_${name}_${store.theme.name}.png`
    void cpopoverRef.value?.clickShow({
      pos,
      align: 'left-bottom',
      options: [
        { text: '切换角色', icon: iconOf('switchrole'), run: () => ps.goToChooseRole({ cb }) },
        {
          text: '查看主页',
          icon: iconOf('viewhome'),
          // The role's id is read when the entry runs, not when the menu is built.
          run: () => pages.open('pages/role/role-home', { id: store.userRole.id }),
        },
        {
          text: '个性装扮',
          icon: iconOf('customdress'),
          hasRedDot: redDots.decorateRedList.length > 0,
          run: () => pages.open('pages/my/my-makeup'),
        },
      ],
    })
  }

  return { cpopoverRef, queryRectData, clickRole }
}

import { userApi } from '@/api'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'

/** Leads to the application for a new role of this kind, unless today's are used up. */
export async function applyForRole(type: number = ROLE_CREATE_TYPE.IP) {
  const here = pages.here()
  const { user } = useUserStore()
  const reply = await userApi.createLimitInfo({ userId: user.id, type }).catch(() => null)
  if (!reply) return
  const { limitCount, hasUserLimitCount } = reply.data
  if (limitCount <= hasUserLimitCount) return toast('今日可申请的角色已达上限，明天再来吧~')
  await here.open('pages/role/role-create-type-select', { type })
}

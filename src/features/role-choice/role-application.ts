import { userApi } from '@/api'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'

/** The categories that the role will belong to, of the first and of the second level. */
interface Categories {
  c1?: string
  c2?: string
}

/** Leads to the application for a new role of this kind, unless today's are used up. */
export async function applyForRole(type?: number, categories: Categories = {}) {
  const { user } = useUserStore()
  const reply = await userApi.createLimitInfo({ userId: user.id, type: type ?? 1 }).catch(() => null)
  if (!reply) return
  const { limitCount, hasUserLimitCount } = reply.data
  if (limitCount <= hasUserLimitCount) return toast('今日可申请的角色已达上限，明天再来吧~')
  await pages.open('/pages/role/role-create-type-select', { type: type ?? 1, ...categories })
}

import { starApi } from '@/api'
import type { FriendRelation } from '@/api/records/friend'
import { createPagedList } from '@/base/paged-list'
import type { Asker } from '@/core/prompts/prompt'
import { roleOffer, type OfferedRole } from './prompts'

type FriendRole = Pick<FriendRelation, 'roleIdA' | 'roleNameA' | 'roleHeadIconA'>

/** For what only roles of a planet may do. False: the user has not taken one. */
export async function choosePlanetRole(planet: { planetId: string; planetName: string; roleName: string }) {
  const { planetId, planetName, roleName: name } = planet
  const roles = createPagedList<OfferedRole>({
    load: async ({ pageNum }) => (await starApi.queryPlantRoleListV2({ planetId, pageNum, pageSize: 20 })).data,
  })
  const hint = `选择1个${planetName}的身份才能参加互动哟`
  return (await roleOffer.raise({ label: '当前身份', name, hint, roles })) ?? false
}

/** Which of the user's roles acts towards a friend that several of them have. */
export async function chooseFriendRole(
  { matchlist, roleName }: { matchlist: FriendRole[]; roleName: string },
  asker: Asker,
) {
  const dataList = matchlist.map(({ roleIdA, roleNameA, roleHeadIconA }) => ({
    id: roleIdA,
    name: roleNameA,
    headIcon: roleHeadIconA,
  }))
  const roles = createPagedList<OfferedRole>({ load: async () => ({ dataList, hasMore: 0 }) })
  const hint = '选择1个好友身份才能参加互动哟'
  return (await roleOffer.raise({ label: '好友身份为', name: roleName, hint, roles }, asker)) ?? false
}

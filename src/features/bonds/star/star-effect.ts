import { userApi } from '@/api'
import type { BondRelation } from '@/api/records/bond'
import { createPrompt, type Asker } from '@/core/prompts/prompt'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'

/** A bond as its card looked, or will look, with so many stars. */
export function withStars(bond: BondRelation, stars: number): BondRelation {
  const faces = bond.multiBondDrillConfigList?.length ? bond.multiBondDrillConfigList : bond.drillItemConfigList
  const face = faces?.find(({ drillLevel }) => Number(drillLevel) === stars)
  if (!face) return bond
  const { name, imageUrl, ...look } = face
  const { bondTitleConfigs = [] } = look
  return { ...bond, ...look, bondTitleConfigs, bondCardName: name, bondCardImage: imageUrl || bond.bondCardImage }
}

export const starEffect = createPrompt<{ bond: BondRelation; stars: number }>()

/** Plays how a bond has gained its star, above the page that asks for it; resolves when the user has seen it. */
export async function showStarEffect(bondRelationId: string, stars: number, asker: Asker = pages.here()) {
  const { data } = await userApi.bondRelationDetail({ bondRelationId, userRoleId: useUserStore().userRole.id })
  if (data?.bondCardName) await starEffect.raise({ bond: data, stars }, asker)
}

import { shallowReactive } from 'vue'
import { chatApi } from '@/api'
import type { GroupRank } from '@/api/records/group'

type Level = Pick<GroupRank, 'groupLevel' | 'groupRank'>

const known = shallowReactive(new Map<string, Level>())
const keyOf = (groupId: string, userRoleId: string) => `${groupId}/${userRoleId}`

async function load(groupId: string, userRoleIds: string[]) {
  const { data } = await chatApi.batchQueryGroupMemberLevelStage({ groupId, userRoleIds })
  for (const { userRoleId, groupLevel, groupRank } of data?.dataList ?? [])
    known.set(keyOf(groupId, userRoleId), { groupLevel, groupRank })
}

const cache = {
  /** Asks for those that are not known yet. */
  async loadMultiLevelData(groupId: string, userRoleIds: string[]) {
    const missing = [...new Set(userRoleIds)].filter(id => id && !known.has(keyOf(groupId, id)))
    if (missing.length) await load(groupId, missing)
  },
  /** Asks for all of them: the owner may have changed the titles. */
  renewLevelData: load,
  getOneLevelData: (groupId: string, userRoleId: string) => known.get(keyOf(groupId, userRoleId)),
}

/** The levels and titles of members, for the rows of a group's chat. */
export const useGroupLevelCache = () => cache

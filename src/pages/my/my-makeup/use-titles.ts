import { computed, ref } from 'vue'
import { titleApi } from '@/api'
import { countVisit } from '@/api/count-event'
import type { Title } from '@/api/records/badge'
import { DAY, SECOND } from '@/base/durations'
import { sameId } from '@/base/ids'
import { createPagedList } from '@/base/paged-list'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

const PAGE = 10
const OWNED = 1
const FOR_GOOD = 1
const LIMITED = 2

/** How long a role has it, as its list tells. */
export function validityOf({ validityType, expireCountdown, validityDays, expiredAt }: Partial<Title>) {
  if (validityType === FOR_GOOD) return '永久'
  if (validityType !== LIMITED) return ''
  const days = expireCountdown ? Math.ceil((expireCountdown * SECOND) / DAY) : validityDays
  return days ? `${days}天` : (expiredAt ?? '')
}

export const isOwned = ({ type }: Title) => type === OWNED

/** The titles that a role has, those that there are, and the one that it wears. */
export function useTitles(userRoleId: string) {
  const { updateUserTitleCache } = useUserStore()
  /** Empty: none. */
  const wornId = ref('')
  const list = createPagedList<Title>({
    async load({ pageNum }) {
      const [{ data }, worn] = await Promise.all([
        titleApi.getTitleList({ userRoleId, pageNum, pageSize: PAGE }),
        pageNum === 1 && titleApi.getTitleDetail({ userRoleId }),
      ])
      if (worn) wornId.value = worn.data.titleStatus === 1 ? worn.data.currentTitleId : ''
      return data
    },
  })

  async function wear(title?: Title) {
    if (title) countVisit('wear_my_title')
    await titleApi.bindTitle({ userRoleId, ...(title ? { isWear: 1, titleId: title.id } : { isWear: 0 }) })
    wornId.value = title?.id ?? ''
    updateUserTitleCache(userRoleId, title?.titleName, title?.titleImage)
    toast('保存成功')
  }

  const isWorn = (title?: Title) => (title ? sameId(title.id, wornId.value) : !wornId.value)
  return { list, isWorn, worn: computed(() => list.items.value.find(isWorn)), wear }
}

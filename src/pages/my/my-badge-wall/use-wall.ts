import { computed, ref, shallowRef } from 'vue'
import { badgeApi } from '@/api'
import type { Badge, WallStyle } from '@/api/records/badge'
import { BadgeWallLayout, BadgeWallLayoutClass } from '@/base/enums'
import { useRecord } from '@/components/controls/use-record'
import { badgeWalls, type BadgeWallType } from '@/features/badges/walls'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

export type Hung = Pick<Badge, 'badgeId' | 'icon' | 'name'> | null

/** One that this app doesn't know shows as a row. */
export const layoutOf = (wallType?: number) => (BadgeWallLayoutClass[wallType ?? 0] ?? 'row') as BadgeWallType

/** As many as the largest wall has: a smaller one shows the first of them and keeps the others. */
const PLACES = Math.max(...Object.values(badgeWalls).map(places => places.length))
const NOWHERE = -1

/** The wall of the current role: as it hangs, and as its player arranges it before it is saved. */
export function useWall() {
  const userRoleId = useUserStore().userRole.id
  const record = useRecord(
    async () => {
      const [wall, styles] = await Promise.all([
        badgeApi.getMyBadgeWall({ userRoleId }),
        badgeApi.getMyWallExchangeList({ userRoleId }),
      ])
      return { ...wall.data, styles: styles.data.dataList }
    },
    { renewOn: ['GIFT_LIST_UPDATED'] },
  )
  const wallType = computed(() => record.data.value?.wallType ?? BadgeWallLayout.ROW)
  const layout = computed(() => layoutOf(wallType.value))
  const saved = computed(() => {
    const hung: Hung[] = Array(PLACES).fill(null)
    for (const badge of record.data.value?.badgeWearVoList ?? [])
      if (badge.siteIndex in hung) hung[badge.siteIndex] = badge
    return hung
  })
  const arranged = shallowRef<Hung[]>()
  /** On the largest wall: each wall shows as many as it has room for. */
  const places = computed(() => arranged.value ?? saved.value)
  /** The place that the next badge is for, or -1. */
  const slot = ref(NOWHERE)

  const ids = (list: Hung[]) => list.map(badge => badge?.badgeId ?? '').join()
  const isChanged = computed(() => ids(places.value) !== ids(saved.value))
  const worn = computed(() =>
    places.value.slice(0, badgeWalls[layout.value].length).flatMap(badge => badge?.badgeId ?? []),
  )

  /** Into the chosen place. One that hangs elsewhere changes places with what was there. */
  function hang(badge: Badge) {
    if (slot.value === NOWHERE) return
    const hung = [...places.value]
    const before = hung.findIndex(other => other?.badgeId === badge.badgeId)
    if (before !== NOWHERE) hung[before] = hung[slot.value] ?? null
    hung[slot.value] = badge
    arranged.value = hung
  }
  const takeDown = (place: number) =>
    void (arranged.value = places.value.map((badge, index) => (index === place ? null : badge)))

  async function store(hung: Hung[]) {
    const badgeWearVoList = hung.flatMap((badge, siteIndex) => (badge ? { ...badge, siteIndex } : []))
    const badgeWearReqList = badgeWearVoList.map(({ badgeId, siteIndex }) => ({ badgeId, siteIndex }))
    try {
      await badgeApi.decorateWall({ userRoleId, wallType: wallType.value, badgeWearReqList })
    } catch (error) {
      void record.reload() // it may hang so, and only the answer was lost
      throw error
    }
    record.data.value = { ...record.data.value!, badgeWearVoList }
    arranged.value = undefined
    slot.value = NOWHERE
  }

  return {
    record,
    wallType,
    layout,
    slot,
    places,
    worn,
    isChanged,
    hang,
    takeDown,
    async save() {
      await store(places.value)
      toast('保存成功')
    },
    async clear() {
      await store([])
      toast('清空成功')
    },
    /** The badges stay in their places. */
    async use({ wallType }: Pick<WallStyle, 'wallType'>) {
      await badgeApi.useWall({ wallType })
      record.data.value = { ...record.data.value!, wallType }
      slot.value = NOWHERE
      toast('使用成功')
    },
  }
}

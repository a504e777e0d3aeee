import { computed, ref, shallowRef } from 'vue'
import { badgeApi } from '@/api'
import type { Badge, WallStyle } from '@/api/records/badge'
import { BadgeWallLayout, BadgeWallLayoutClass } from '@/base/enums'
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
  const wallType = ref<number>(BadgeWallLayout.ROW)
  const layout = computed(() => layoutOf(wallType.value))
  const places = shallowRef<Hung[]>([])
  const saved = shallowRef<Hung[]>([])
  /** The place that the next badge is for, or -1. */
  const slot = ref(NOWHERE)

  const ids = (list: Hung[]) => list.map(badge => badge?.badgeId ?? '').join()
  const isChanged = computed(() => ids(places.value) !== ids(saved.value))
  const shown = computed(() => places.value.slice(0, badgeWalls[layout.value].length))
  const worn = computed(() => shown.value.flatMap(badge => badge?.badgeId ?? []))

  async function load() {
    const { data } = await badgeApi.getMyBadgeWall({ userRoleId })
    const hung: Hung[] = Array(PLACES).fill(null)
    for (const badge of data.badgeWearVoList ?? []) if (badge.siteIndex in hung) hung[badge.siteIndex] = badge
    wallType.value = data.wallType ?? BadgeWallLayout.ROW
    places.value = saved.value = hung
  }

  /** Into the chosen place. One that hangs elsewhere changes places with what was there. */
  function hang(badge: Badge) {
    if (slot.value === NOWHERE) return
    const hung = [...places.value]
    const before = hung.findIndex(other => other?.badgeId === badge.badgeId)
    if (before !== NOWHERE) hung[before] = hung[slot.value] ?? null
    hung[slot.value] = badge
    places.value = hung
  }
  const takeDown = (place: number) =>
    void (places.value = places.value.map((badge, index) => (index === place ? null : badge)))

  async function store(hung: Hung[]) {
    await badgeApi.decorateWall({
      userRoleId,
      wallType: wallType.value,
      badgeWearReqList: hung.flatMap((badge, siteIndex) => (badge ? { badgeId: badge.badgeId, siteIndex } : [])),
    })
    places.value = saved.value = hung
    slot.value = NOWHERE
  }

  return {
    wallType,
    layout,
    slot,
    shown,
    worn,
    isChanged,
    load,
    hang,
    takeDown,
    async save() {
      await store(places.value)
      toast('保存成功')
    },
    async clear() {
      await store(Array(PLACES).fill(null))
      toast('清空成功')
    },
    /** The badges stay in their places. */
    async use(style: Pick<WallStyle, 'wallType'>) {
      await badgeApi.useWall({ wallType: style.wallType })
      wallType.value = style.wallType
      slot.value = NOWHERE
      toast('使用成功')
    },
  }
}

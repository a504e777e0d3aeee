import { onUnmounted, ref, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { TutorialScript } from '@/api/records/newbie'
import { ownKey } from '@/base/storage-keys'
import { oweGuides } from '@/features/newcomers/guides'
import { page } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { placeToResume, playOpening, type Place, type PlayedOpening } from './opening'

/** So often somebody is asked to try again: then the way in goes on without its opening. */
const TRIES = 2

/** Reads the opening and keeps on the device how far it has come. */
export function useOpening() {
  const own = page()
  const opening = shallowRef<PlayedOpening>()
  const play = shallowRef<TutorialScript>()
  const start = shallowRef<Place>({ step: 0 })
  const hasFailed = ref(false)
  /** Only the choice of a role is left. */
  const isOver = ref(false)
  let tries = 0
  let hasLeft = false

  /** It goes when the first role is played. */
  const key = ownKey`${useUserStore().user.id}_guide_step_records`
  const readPlaces = (): Place[] => storage.list(key)
  const isSame = (one: Place | undefined, { step, line }: Place) =>
    one?.step === step && one.line !== undefined && line !== undefined
  function keep(place: Place) {
    const places = readPlaces()
    // Of the lines of the play the last one counts.
    storage.set(key, [...(isSame(places.at(-1), place) ? places.slice(0, -1) : places), place])
  }
  const track = (event: Record<string, unknown>) => void userApi.userSaveEvent(event).catch(() => {})

  async function end() {
    isOver.value = true
    await oweGuides()
    await own.open('pages/role/role-choose-horizontal-division', { new: 1 })
  }

  async function load() {
    hasFailed.value = false
    const [steps, nodes, scripts] = await Promise.all([
      userApi.getOpeningSteps().then(
        ({ data }) => data ?? [],
        () => undefined,
      ),
      userApi.nodeConfig().catch(() => undefined),
      userApi.getScript().catch(() => undefined),
    ])
    if (hasLeft) return
    if (!steps && ++tries < TRIES) return void (hasFailed.value = true)
    if (!steps?.length) return end()
    play.value = scripts?.data?.[0]
    start.value = placeToResume(steps, nodes?.data?.nodeSteps ?? '', readPlaces())
    opening.value = playOpening({ steps, play: play.value, place: start.value, keep, track, end })
  }
  void load()
  onUnmounted(() => {
    hasLeft = true
    opening.value?.stop()
  })

  return { opening, play, start, hasFailed, isOver, load, end, track }
}

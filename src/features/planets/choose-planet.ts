import { ref } from 'vue'
import { starApi } from '@/api'
import type { Planet } from '@/api/records/planet'
import { ps, returnTo } from '@/core/navigation'
import { events } from '@/host/events'
import { page } from '@/host/pages'

/** In set-up of a page that offers planets: the chosen one becomes the user's, and leads to its posts. */
export function usePlanetChoice() {
  /** The id of the planet that is being chosen. */
  const choosing = ref('')
  const own = page()

  async function choose(planet: Planet) {
    if (choosing.value) return
    choosing.value = planet.id
    try {
      const reply = await starApi.selectPlant({ planetId: planet.id })
      const { resolver: answer, askedBy } = ps.chooseStarHolder
      if (answer) {
        returnTo(askedBy, own)
        answer(reply)
      } else {
        events.emit('STAR_HOME_SWITCH_TAB', 1)
        await own.switchTab('pages/star/star-home')
      }
      events.emit('DONE_CHOOSE_STAR', planet)
    } catch {
      // The user has been told; the page stays open for another try.
    } finally {
      choosing.value = ''
    }
  }

  return { choosing, choose }
}

import { shallowRef } from 'vue'
import { player } from '@/host/media'

/** The address of the voice that plays; empty in silence. One plays at a time in the whole app. */
const playing = shallowRef('')
const fallSilent = () => void (playing.value = '')
for (const event of ['ended', 'stopped', 'error'] as const) player.on(event, fallSilent)

/** Plays a voice, or stops it when it is the one that plays. */
function toggle(address: string) {
  if (playing.value === address) return player.stop()
  void player.play(address)
  playing.value = address
}

export const useSharedAudio = () => ({ playing, toggle, stop: player.stop })

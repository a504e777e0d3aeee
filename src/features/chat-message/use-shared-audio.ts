import { shallowRef, watch } from 'vue'
import { player } from '@/host/media'
import type { ChatRow } from '@/messages/chat-row'

/** The key of the message whose voice plays; empty in silence. One plays at a time in the whole app. */
const playing = shallowRef('')
const fallSilent = () => void (playing.value = '')
for (const event of ['ended', 'stopped', 'error'] as const) player.on(event, fallSilent)

/** Plays a voice, or stops it when it is the one that plays. */
function toggle({ messagekey }: ChatRow, address: string) {
  if (playing.value === messagekey) return player.stop()
  void player.play(address)
  playing.value = messagekey
}

export const useSharedAudio = () => ({ playing, toggle })

/** A voice of these rows that is taken back, or goes with its row, falls silent: nothing is left to stop it. */
export function silenceLostVoices(rows: () => ChatRow[]) {
  const isHeard = ({ messagekey, isRevoke }: ChatRow) => messagekey === playing.value && !Number(isRevoke)
  const heard = () => (playing.value && rows().some(isHeard) ? playing.value : '')
  watch(heard, (_, before) => before && before === playing.value && player.stop())
}

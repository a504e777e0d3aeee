import { reactive, ref } from 'vue'
import { FromRoleType } from '@/base/enums'
import { useChatStore } from '@/stores/chat'
import type { ShownRow } from './shown-row'

/** "skinon": what the characters say, plot lines too; "skinoff": what their players say. */
export type Stage = 'all' | 'skinon' | 'skinoff'

const { SKIN_ON, SKIN_OFF } = FromRoleType
const roleTypes = { skinon: SKIN_ON, skinoff: SKIN_OFF }

const stageOf = ({ fromRoleType }: ShownRow) => (Number(fromRoleType) === SKIN_OFF ? 'skinoff' : 'skinon')

/** Shows a conversation whole, or only its one half; new messages of the other half are counted. */
export function useStageFilter() {
  const stage = ref<Stage>('all')
  const unseen = reactive({ skinon: 0, skinoff: 0 })

  const shows = (row: ShownRow) => stage.value === 'all' || stageOf(row) === stage.value

  /** The user then speaks in that half, too. */
  function choose(next: Stage) {
    stage.value = next
    if (next === 'all') return void Object.assign(unseen, { skinon: 0, skinoff: 0 })
    unseen[next] = 0
    useChatStore().setChatReplyData({ roleType: roleTypes[next] })
  }

  /** Whoever speaks in the other half wants to see it. */
  function follow(roleType: number) {
    if (stage.value !== 'all') choose(roleType === SKIN_ON ? 'skinon' : 'skinoff')
  }

  function countHidden(rows: ShownRow[]) {
    for (const row of rows) if (!shows(row)) unseen[stageOf(row)]++
  }

  return { stage, unseen, shows, choose, follow, countHidden }
}

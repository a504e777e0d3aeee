import { reactive, ref } from 'vue'
import { FromRoleType } from '@/base/enums'
import type { ShownRow } from './shown-row'

/** "skinon": what the characters say, plot lines too; "skinoff": what their players say. */
export type Stage = 'all' | 'skinon' | 'skinoff'

const stageOf = ({ fromRoleType }: ShownRow) => (Number(fromRoleType) === FromRoleType.SKIN_OFF ? 'skinoff' : 'skinon')

/** Shows a conversation whole, or only its one half; new messages of the other half are counted. */
export function useStageFilter() {
  const stage = ref<Stage>('all')
  const unseen = reactive({ skinon: 0, skinoff: 0 })

  const shows = (row: ShownRow) => stage.value === 'all' || stageOf(row) === stage.value

  function choose(next: Stage) {
    stage.value = next
    if (next === 'all') Object.assign(unseen, { skinon: 0, skinoff: 0 })
    else unseen[next] = 0
  }

  function countHidden(rows: ShownRow[]) {
    for (const row of rows) if (!shows(row)) unseen[stageOf(row)]++
  }

  return { stage, unseen, shows, choose, countHidden }
}

import { reactive, ref } from 'vue'
import { FromRoleType } from '@/base/enums'
import { useChatStore } from '@/stores/chat'
import type { ShownRow } from './shown-row'
import type { Stage } from './stages'

const { SKIN_ON, SKIN_OFF } = FromRoleType
const roleTypes = { skinon: SKIN_ON, skinoff: SKIN_OFF }

const stageOf = ({ fromRoleType }: ShownRow) => (Number(fromRoleType) === SKIN_OFF ? 'skinoff' : 'skinon')

/** Shows a conversation whole, or only its one half; new messages of the other half are counted. */
export function useStageFilter() {
  const { chatReplyData, setChatReplyData } = useChatStore()
  const stage = ref<Stage>('all')
  const unseen = reactive({ skinon: 0, skinoff: 0 })
  /** How the user spoke before looking at one half alone. */
  let spokeBefore: number | undefined

  const shows = (row: ShownRow) => stage.value === 'all' || stageOf(row) === stage.value

  /** Who looks at one half speaks in it, until everything is shown again. */
  function choose(next: Stage) {
    if (next === stage.value) return
    if (stage.value === 'all') spokeBefore = chatReplyData.roleType
    stage.value = next
    setChatReplyData({ roleType: next === 'all' ? spokeBefore : roleTypes[next] })
    Object.assign(unseen, next === 'all' ? { skinon: 0, skinoff: 0 } : { [next]: 0 })
  }

  /** Whoever speaks in the other half wants to see it, and to go on so. */
  function follow(roleType: number) {
    if (stage.value === 'all') return
    choose(roleType === SKIN_ON ? 'skinon' : 'skinoff')
    spokeBefore = roleType
  }

  /** How the user speaks when nothing is hidden. */
  const chosenRoleType = () => (stage.value === 'all' ? chatReplyData.roleType : spokeBefore)

  function countHidden(rows: ShownRow[]) {
    for (const row of rows) if (!shows(row)) unseen[stageOf(row)]++
  }

  return { stage, unseen, shows, choose, follow, chosenRoleType, countHidden }
}

import { computed, type ShallowRef } from 'vue'
import { userApi } from '@/api'
import type { Guardian } from '@/api/records/gift'
import { sameId } from '@/base/ids'
import { createPagedList } from '@/base/paged-list'
import { keepFresh } from '@/components/controls/keep-fresh'
import { useDrafts } from '@/components/controls/use-draft'
import { listWithoutIds } from '@/features/relations/list-without-ids'
import { useUserStore } from '@/stores/user'
import type RoleDeleteConfirm from './role-delete-confirm.vue'
import type RoleGiftRankMessageEdit from './role-gift-rank-message-edit.vue'

interface Dialogs {
  editor: Readonly<ShallowRef<InstanceType<typeof RoleGiftRankMessageEdit> | null>>
  deletion: Readonly<ShallowRef<InstanceType<typeof RoleDeleteConfirm> | null>>
}

/** In set-up: who has given a role how much, and what. Whoever gave most may leave words, which the role may take down. */
export function useGuardians(userRoleIdTo: string, { editor, deletion }: Dialogs) {
  const { userRole: me } = useUserStore()
  const guardians = createPagedList<Guardian>({
    load: async ({ pageNum }) => (await userApi.queryStarValueRank({ pageNum, pageSize: 10, userRoleIdTo })).data,
  })
  const gifts = listWithoutIds(at => userApi.queryRoleGiftLog({ ...at, userRoleIdTo }))
  for (const list of [guardians, gifts]) void list.loadMore()
  keepFresh(() => [guardians, gifts].forEach(list => void list.reread()), ['GIFTS_RECEIVED'])

  const first = computed(() => guardians.items.value[0])
  const isMine = computed(() => sameId(me.id, userRoleIdTo))
  /** What the user may do about the words of the first one. */
  const change = computed(() => {
    if (!first.value) return
    if (isMine.value) return first.value.messageBoard ? 'clear' : undefined
    return sameId(me.id, first.value.userRoleIdA) ? 'write' : undefined
  })

  /** The list may have been read anew since. */
  function show(messageBoard: string, { id }: Guardian) {
    const row = guardians.items.value.find(guardian => guardian.id === id)
    if (row) row.messageBoard = messageBoard
  }

  const openDraft = useDrafts()
  async function write(row: Guardian) {
    const { id, userRoleIdA } = row
    const draft = openDraft(`guardian-words-${id}`, { text: '' })
    draft.beginWith({ text: row.messageBoard })
    const [code, messageBoard] = await editor.value!.clickShow({ title: '编辑留言', content: draft.content })
    if (code !== 1) return
    await userApi.updateMessageBoard({ id, userRoleIdA, messageBoard, requestId: draft.id })
    await draft.clear()
    show(messageBoard, row)
  }

  async function clear(row: Guardian) {
    if (!(await deletion.value!.clickShow())) return
    await userApi.updateMessageBoard({ id: row.id, userRoleIdB: row.userRoleIdB, messageBoard: '' })
    show('', row)
  }

  return {
    guardians,
    gifts,
    first,
    isMine,
    change,
    changeWords: () => (change.value === 'write' ? write : clear)(first.value!),
  }
}

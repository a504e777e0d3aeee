/*
 * Lists conversations that have a stored place of reading, lets the user pick some, and deletes
 * those from the local table. Both find and create go through look, which replaces the rows and
 * empties the choice. A test conversation can be written first, so that there is something to
 * find. Failures are not caught here but reach the caller, after runStep has taken the loading
 * notice away.
 */
import { computed, ref, shallowRef } from 'vue'
import { userApi } from '@/api'
import { sameId } from '@/base/ids'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { ps } from '@/core/navigation'
import { toast } from '@/host/notices'
import { SYSTEM_ACCOUNT } from '@/messages/preview'
import { database } from '@/messaging/store/database'
import { list, listOf } from '@/messaging/store/steps'
import type { ConversationRow } from '@/messaging/store/tables'
import { signedInAccount } from '@/messaging/sync/account'
import { useUserStore } from '@/stores/user'
import { runStep } from './steps'
import { writeMessyConversation } from './write-messy-conversation'

/** So many ids are told of what was deleted. */
const TOLD = 5

/** In set-up: conversations with a place of reading, which may be a wrong one, and what can be done about them. */
export function useMessyConversations() {
  const { askConfirm, myConfirm, chooseActions } = usePageShell()
  const { userRole } = useUserStore()
  const rows = shallowRef<ConversationRow[]>([])
  const hasLooked = ref(false)
  // A shallowRef notices only a new value, so the set is replaced at each change and never altered
  // in place.
  const chosen = shallowRef<ReadonlySet<string>>(new Set())
  // Comparing sizes is enough while chosen holds only ids of listed rows; look and remove empty it
  // when the rows change.
  const areAllChosen = computed(() => chosen.value.size === rows.value.length)

  // Empty and '0' count as no place of reading. Any other value is listed, right or wrong, which
  // is why the user is asked to check before deleting.
  async function look() {
    const { items } = await database.queryItems({
      tableName: 'conversation',
      where: "lastReadSequence not in ('', '0') and conversationID is not ?",
      args: [`C2C${SYSTEM_ACCOUNT}`],
    })
    rows.value = items
    hasLooked.value = true
    chosen.value = new Set()
  }

  async function find() {
    await runStep('查询中...', look)
    const { length } = rows.value
    toast(length ? `找到 ${length} 个会话，请查看详情确认` : '没有找到混乱的会话')
  }

  async function choosePeer() {
    const query = { type: 1, pageNum: 1, pageSize: 20 } as const
    const { data } = await runStep('加载角色列表...', () => userApi.queryUserRoleListV2(query))
    if (!data?.dataList) return void toast('获取角色列表失败')
    // The current role is taken out, as a conversation needs somebody else at the other end.
    const others = data.dataList.filter(({ id }) => !sameId(id, userRole.id))
    if (!others.length) return void toast('没有找到其他角色，无法创建测试会话')
    const items = others.map(role => ({ name: `${role.roleName} (ID: ${role.pid})`, role }))
    const choice = await chooseActions({ title: '选择对方角色', items })
    if (!choice) toast('已取消')
    // The items stand in the same order as others, so the index leads back to the whole role.
    // Without a choice indexOf gives -1, and the answer is undefined, at which create stops.
    return others[items.indexOf(choice as (typeof items)[number])]
  }

  async function create() {
    const peer = await choosePeer()
    if (!peer) return
    // The new list is read within the same step, so the loading notice covers both. The result is
    // told only after that notice is hidden.
    const done = await runStep('创建会话...', async () => {
      const done = await writeMessyConversation(userRole, peer)
      await look()
      return done
    })
    toast(done)
  }

  function toggle(id: string) {
    const others = new Set(chosen.value)
    // Set.delete answers false if the id was not there, and then it is added: one call both tests
    // and removes.
    if (!others.delete(id)) others.add(id)
    chosen.value = others
  }
  const toggleAll = () => (chosen.value = new Set(areAllChosen.value ? [] : rows.value.map(({ id }) => id)))

  function open({ id, conversationType, unread, peerPid }: ConversationRow) {
    if (conversationType === 'C2C') {
      const query = { sid: id, nickname: '', unreadCount: unread || 0, peerPid: peerPid || '' }
      ps.gotoChatDetail('pages/chat/chat-c2c', query)
    } else if (conversationType === 'GROUP') {
      ps.gotoChatDetail('pages/chat/chat-c2cgroup', { sid: id, unread: unread || 0 })
    } else toast('未知的会话类型')
  }

  async function remove() {
    // Taken from the rows, so the ids keep the order of the list. They are fixed before the
    // question is asked, and the same ones are deleted, filtered out and told.
    const ids = rows.value.map(({ id }) => id).filter(id => chosen.value.has(id))
    if (!ids.length) return toast('请先选择要删除的会话')
    const question = `确定要删除选中的 ${ids.length} 个会话吗？此操作不可恢复！`
    const content = `${question}\n\n建议先点击"查看详情"确认是否为错误会话。`
    if (!(await askConfirm({ title: '确认删除', content }))) return
    const { tables } = signedInAccount()
    const statement = `delete from ${tables.table('conversation')} where id in (${list})`
    await runStep(`删除中 (${ids.length} 个)...`, () => tables.query(statement, [listOf(ids)]))
    // Runs only if the query succeeded; after a failure the rows and the choice stay as they were.
    rows.value = rows.value.filter(({ id }) => !ids.includes(id))
    chosen.value = new Set()
    // With no row left the page counts as not having looked, instead of as having found nothing.
    hasLooked.value = rows.value.length > 0
    const told = [
      `已删除 ${ids.length} 个会话`,
      '',
      '会话ID:',
      ...ids.slice(0, TOLD),
      ...(ids.length > TOLD ? ['...'] : []),
    ]
    await myConfirm({ title: '清理完成', content: told.join('\n') })
  }

  return { rows, hasLooked, chosen, areAllChosen, find, create, toggle, toggleAll, open, remove }
}

import { chatApi } from '@/api'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'

/** What the menu behind a "+" offers: a new group, friends and groups to find, the contacts. */
export type AddChoice = 1 | 2 | 4

async function createGroup() {
  const here = pages.here()
  const reply = await chatApi.queryCreateGroupPermission({ userRoleId: useUserStore().userRole.id }).catch(() => null)
  if (!reply) return // the user has been told
  if (reply.data) await here.open('pages/chat/chat-create-group')
  else toast(reply.message || '没有建群权限')
}

const ways: Record<AddChoice, () => Promise<unknown>> = {
  1: createGroup,
  2: () => pages.open('pages/kuolie/kuolie-search'),
  4: () => pages.open('pages/chat/chat-friend-list'),
}

/** Leads to what was chosen in the menu. */
export const followAddChoice = (choice?: AddChoice) => choice && ways[choice]()

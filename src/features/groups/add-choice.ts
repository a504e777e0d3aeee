import { chatApi } from '@/api'
import type { Path } from '@/core/routes'
import { refusalOf } from '@/core/teen-mode'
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

const ways: Record<AddChoice, { to: Path; go?: () => Promise<unknown> }> = {
  1: { to: 'pages/chat/chat-create-group', go: createGroup },
  2: { to: 'pages/kuolie/kuolie-search' },
  4: { to: 'pages/chat/chat-friend-list' },
}

/** Teens have only some of them. */
export const isOffered = (choice: AddChoice) => !refusalOf(ways[choice].to)

/** Leads to what was chosen in the menu. */
export function followAddChoice(choice?: AddChoice) {
  if (!choice) return undefined
  const { to, go } = ways[choice]
  return go ? go() : pages.go('navigateTo', to)
}

import { ownKey } from '@/base/storage-keys'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { session } from './session'

/** What a new user has told so far, and on which page he was. */
export const firstRunKey = () => ownKey`${session.userId()}_first_run`

/** Where a new account goes on; there is nothing to go back to. */
export function openOnboarding() {
  if (session.hasOpening()) return pages.relaunch('pages/guide/guide-welcome-new')
  const { page } = storage.record(firstRunKey())
  if (!session.accountRoleId()) {
    return pages.relaunch(page === 'info' ? 'pages/guide/guide-personal-info' : 'pages/guide/guide-welcome')
  }
  return pages.relaunch(page === 'chat' ? 'pages/guide/guide-auto-chat' : 'pages/guide/guide-social-card')
}

import type { AppVersion } from '@/api/records/account'
import { singleFlight } from '@/base/single-flight'
import { pages } from '@/host/pages'
import { createPrompt } from '../prompts/prompt'
import { isTabPage } from '../routes'
import { findUpdate, isDue } from './find-update'

/** Pages that lead somewhere: no dialog comes between. */
const leadingPages = [
  'pages/common/index',
  'pages/common/login',
  'pages/guide/guide-welcome-new',
  'pages/role/role-choose-horizontal-division',
  'pages/role/role-detail',
]

/** Who is in the middle of something hears of a new version back on a tab page. */
export const updatePrompt = createPrompt<{ update: AppVersion }>({ waits: true, fits: isTabPage })

async function tellOfUpdate() {
  const update = await findUpdate()
  const { isOpen, content } = updatePrompt.state
  if (!update) updatePrompt.end()
  else if (isOpen ? content!.update.version !== update.version : isDue(update)) void updatePrompt.raise({ update })
}

export async function checkForceUpdateOnShow() {
  const top = pages.stack().at(-1)
  if (top && !leadingPages.includes(top.route)) await singleFlight('updateOnShow', tellOfUpdate)
}

import type { AppVersion } from '@/api/records/account'
import { singleFlight } from '@/base/single-flight'
import { pages } from '@/host/pages'
import { createPrompt } from '../prompts/prompt'
import { isTabPage } from '../routes'
import { findDueUpdate } from './find-update'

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

async function offerUpdate() {
  const update = await findDueUpdate()
  if (!update) return updatePrompt.end()
  const { isOpen, content } = updatePrompt.state
  // Its package may be on the way.
  if (!isOpen || content?.update.version !== update.version) void updatePrompt.raise({ update })
}

export async function checkForceUpdateOnShow() {
  const top = pages.stack().at(-1)
  if (top && !leadingPages.includes(top.route)) await singleFlight('updateOnShow', offerUpdate)
}

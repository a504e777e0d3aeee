import type { AppVersion } from '@/api/records/account'
import { singleFlight } from '@/base/single-flight'
import { events } from '@/host/events'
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
export const updatePrompt = createPrompt<{ update: AppVersion }>({ turn: 'update', waits: true, fits: isTabPage })

events.on('FORCE_UPDATE_MODAL_SHOW', update => {
  const { isOpen, content } = updatePrompt.state
  const isNew = isOpen ? content!.update.version !== update.version : isDue(update)
  if (update.version && isNew) void updatePrompt.raise({ update })
})

async function tellOfUpdate() {
  const update = await findUpdate()
  if (update) events.emit('FORCE_UPDATE_MODAL_SHOW', update)
  else updatePrompt.end()
}

export async function checkForceUpdateOnShow() {
  const top = pages.stack().at(-1)
  if (top && !leadingPages.includes(top.route)) await singleFlight('updateOnShow', tellOfUpdate)
}

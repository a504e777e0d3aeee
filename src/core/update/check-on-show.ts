import { events } from '@/host/events'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { singleFlight } from '@/base/single-flight'
import { findUpdate } from './find-update'

/** The page shell opens its dialog with what is stored here, also on pages that open later. */
export const PENDING_UPDATE = 'pending_force_update_info'

/** Pages that lead somewhere: no dialog comes between. */
const leadingPages = [
  'pages/common/index',
  'pages/common/login',
  'pages/guide/guide-welcome-new',
  'pages/role/role-choose-horizontal-division',
  'pages/role/role-detail',
]

async function offerUpdate() {
  const update = await findUpdate()
  if (!update) return storage.remove(PENDING_UPDATE)
  storage.set(PENDING_UPDATE, JSON.stringify(update))
  events.emit('FORCE_UPDATE_MODAL_SHOW', update)
}

export async function checkForceUpdateOnShow() {
  const top = pages.stack().at(-1)
  if (top && !leadingPages.includes(top.route)) await singleFlight('updateOnShow', offerUpdate)
}

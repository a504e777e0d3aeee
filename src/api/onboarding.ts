import { singleFlight } from '@/base/single-flight'
import { pages } from '@/host/pages'

/**
 * Where an account without a role begins; there is nothing to go back to. Who has read the account and who leads on from
 * the start ask for it together.
 */
export const openOnboarding = () =>
  singleFlight('onboarding', () => pages.relaunch('/pages/role/role-choose-horizontal-division', { new: 1, close: 1 }))

import { pages } from '@/host/pages'

/** Where an account without a role begins; there is nothing to go back to. */
export const openOnboarding = () => pages.relaunch('pages/role/role-choose-horizontal-division', { new: 1, close: 1 })

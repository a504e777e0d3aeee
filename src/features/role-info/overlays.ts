import { registerOverlay } from '@/components/page-shell/overlay-list'
import { roleInfo } from './prompts'

registerOverlay({
  prompt: roleInfo,
  view: () => import('./c-role-info-new.vue'),
  answers: { chosen: roleInfo.end },
})

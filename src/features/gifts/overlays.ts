import { registerOverlay } from '@/components/page-shell/overlay-list'
import { marquee } from './marquee'

registerOverlay({ prompt: marquee, view: () => import('./c-global-marquee.vue'), passing: true })

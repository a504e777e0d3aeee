import { keyboard } from '@/host/keyboard'
import { isAnySeen } from '@/host/layout'
import { isNoticeOpen } from '@/host/notices'
import { sinceTap } from '@/host/taps'

/** In ms: by then a tap has been answered, and who tapped has seen how. */
const ANSWERED = 1000

/** The user neither writes, nor has just tapped something, nor is told or asked anything. Guides are dialogs as well. */
export const isUndisturbed = () =>
  !keyboard.isInUse() && !isNoticeOpen() && sinceTap() > ANSWERED && !isAnySeen('[role=dialog]')

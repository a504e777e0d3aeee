import { keyboard } from '@/host/keyboard'
import { isAnySeen } from '@/host/layout'
import { isNoticeOpen } from '@/host/notices'
import { sinceTap } from '@/host/taps'

/** In ms: by then a tap has been answered, and who tapped has seen how. */
const ANSWERED = 1000

/** Guides are dialogs as well. */
const ASKING = '[role=dialog], [role=menu], menu'

/** The user neither writes, nor has just tapped something, nor is told or asked anything. */
export const isUndisturbed = () => !keyboard.isInUse() && !isNoticeOpen() && sinceTap() > ANSWERED && !isAnySeen(ASKING)

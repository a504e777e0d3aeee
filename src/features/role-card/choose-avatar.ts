import { chooseImage } from '@/api/upload/pick'
import { events } from '@/host/events'
import type { HostError } from '@/host/error'
import { handOver } from '@/host/hand-overs'
import { pages } from '@/host/pages'

const CROPPER = 'pages/common/components/u-avatar-cropper/u-avatar-cropper'

/** The cropper's answer; it gives one however its page ends. */
const cropped = () =>
  new Promise<string | undefined>(resolve => {
    function answer(path?: string) {
      events.off('uAvatarCropper', answer)
      events.off('stopCurrUpload', answer)
      resolve(path)
    }
    events.on('uAvatarCropper', answer)
    events.on('stopCurrUpload', answer)
  })

/**
 * Lets the user pick a picture and cut it to this ratio. Answers the local file for an upload, nothing when the user has
 * backed out, and never where an older phone doesn't tell of that; a refused right is told here.
 */
export async function chooseAvatar({ width = 300, height = 300 } = {}, here = pages.here()) {
  const picked = await chooseImage().catch((error: HostError) => {
    if (error.cancelled || error.denied) return undefined
    throw error
  })
  if (!picked || !here.isInFront()) return undefined
  handOver.leave('chooseAvaterHolder.chooseImgResult', picked.tempFilePaths[0]!)
  const answer = cropped()
  void here.open(CROPPER, { destWidth: width, rectWidth: height })
  return answer
}

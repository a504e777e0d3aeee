import { uploadCos } from '@/api/upload'
import { useCapture } from '@/components/picture/use-capture'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'

/** In set-up: takes a picture of a card and begins a post with it. */
export function useCardShare() {
  const own = page()
  const { isCapturing, captureFor } = useCapture()

  async function shareCard(card: Element | null | undefined) {
    let isDrawn = false
    try {
      await captureFor(card, async tempFilepath => {
        isDrawn = true
        const cardImage = await uploadCos.uploadCosTempFilePath({ tempFilepath, path: 'temp' })
        await own.open('pages/star/star-publish', { cardImage, fromCard: true, type: 2 })
      })
    } catch (error) {
      toast((isDrawn && (error as Error).message) || (isDrawn ? '图片分享失败' : '图片保存失败'))
    }
  }
  return { isCapturing, shareCard }
}

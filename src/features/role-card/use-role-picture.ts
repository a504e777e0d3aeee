import { ref } from 'vue'
import { uploadCos } from '@/api/upload'
import { usePickerNotice } from '@/components/picture/picker-notice'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { chooseAvatar } from './choose-avatar'

interface Purpose {
  scene: string
  /** What the user gets for the right to the album. */
  gain?: string
  width: number
  height: number
}

/** In set-up: lets the user pick a picture for the background of a card or a home, and hands over its address. */
export function useRolePicture(
  { scene, gain = '自定义背景', width, height }: Purpose,
  save: (address: string) => Promise<unknown>,
) {
  const explainPicker = usePickerNotice()
  const own = page()
  const isUploading = ref(false)

  async function changePicture() {
    if (isUploading.value || !(await explainPicker('GRZYBJ', `为了满足您的个性化需求,可以使用${gain}`))) return
    try {
      const tempFilepath = await chooseAvatar({ width, height }, own)
      if (!tempFilepath) return
      isUploading.value = true
      await save(await uploadCos.uploadCosTempFilePath({ tempFilepath, path: 'background', scene }))
    } catch (error) {
      toast((error as Error).message || '上传图片失败')
    } finally {
      isUploading.value = false
    }
  }
  return { isUploading, changePicture }
}

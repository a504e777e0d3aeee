import { ref } from 'vue'
import { uploadCos } from '@/api/upload'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { chooseAvatar } from './choose-avatar'

/**
 * In set-up: lets the user pick the round picture of something new, and hands over its address. `wordsFor` puts the
 * message of a failure into other words.
 */
export function useIconUpload(save: (address: string) => void, wordsFor = (message: string) => message) {
  const isUploading = ref(false)
  const own = page()

  async function chooseIcon() {
    if (isUploading.value) return
    try {
      const tempFilepath = await chooseAvatar({}, own)
      if (!tempFilepath) return
      isUploading.value = true
      save(await uploadCos.uploadCosTempFilePath({ tempFilepath, path: 'role', scene: 'role_avatar' }))
    } catch (error) {
      toast(wordsFor((error as Error).message ?? '') || '上传图片失败', { ms: 2500 })
    } finally {
      isUploading.value = false
    }
  }
  return { isUploading, chooseIcon }
}

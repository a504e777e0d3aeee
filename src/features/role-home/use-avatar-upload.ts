import { ref } from 'vue'
import { userApi } from '@/api'
import type { AvatarUploadLimit } from '@/api/records/role'
import { uploadCos } from '@/api/upload'
import { usePickerNotice } from '@/components/picture/picker-notice'
import { chooseAvatar } from '@/features/role-card/choose-avatar'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'

export const OWN = 1
export const LIBRARY = 2

/** In set-up: a face from the user's album, of which only so many a day may come. */
export function useAvatarUpload(type: typeof OWN | typeof LIBRARY) {
  const explainPicker = usePickerNotice()
  const own = page()
  const isUploading = ref(false)
  const limit = ref<AvatarUploadLimit>()
  const readLimit = () =>
    userApi.checkUploadImage({ type }).then(
      ({ data }) => (limit.value = data),
      () => {}, // the services keep it anyway
    )

  /** Answers its address; nothing when the user has backed out or was told why not. `explain` puts the rules first. */
  async function upload(scene: string, explain?: (limit?: AvatarUploadLimit) => Promise<unknown>) {
    if (isUploading.value) return
    try {
      await readLimit()
      if (limit.value && !limit.value.pass) {
        return void toast(`今天上传已达${limit.value.dayCount}次，请明天再来`)
      }
      if (!(await explainPicker('TXKSC', '为了满足您的个性化需求,可以使用自定义头像'))) return
      await explain?.(limit.value)
      const tempFilepath = await chooseAvatar({}, own)
      if (!tempFilepath) return
      isUploading.value = true
      return await uploadCos.uploadCosTempFilePath({ tempFilepath, path: 'role', scene })
    } catch (error) {
      toast((error as Error).message || '上传图片失败')
    } finally {
      isUploading.value = false
    }
  }
  return { isUploading, limit, readLimit, upload }
}

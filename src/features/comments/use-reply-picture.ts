import { onUnmounted, reactive, ref, watch } from 'vue'
import { uploadCos, type UploadTask } from '@/api/upload'
import { toast } from '@/host/notices'

export interface ChosenPicture extends UploadTask {
  /** On the device, to show it before it has arrived. */
  path: string
  hasFailed: boolean
}

type Chosen = Awaited<ReturnType<typeof uploadCos.chooseMultImages>>

/** The picture of a reply. It is sent to the store at once; one that did not arrive stays, to be tried again. */
export function useReplyPicture() {
  const picture = ref<ChosenPicture>()
  let chosen: Chosen | undefined

  async function upload() {
    if (!chosen) return
    const task = reactive<ChosenPicture>({
      path: chosen.tempFilePaths[0]!,
      uploading: true,
      hasFailed: false,
      progressHolder: { value: 0 },
      abortHolder: { value: false },
    })
    picture.value = task
    try {
      await uploadCos.uploadCosFromChooseMulti({ chooseRes: chosen, path: 'planet/post/img', uploadTasks: [task] })
    } catch {
      if (picture.value !== task) return // taken out meanwhile
      Object.assign(task, { uploading: false, hasFailed: true })
      toast('图片上传失败，点图片重试')
    }
  }

  async function choose() {
    const choice = await uploadCos.chooseMultImages(1, ['album', 'camera'], 'post').catch(() => undefined) // the user knows why
    if (!choice) return
    chosen = choice
    await upload()
  }

  function remove() {
    chosen = undefined
    picture.value = undefined
  }

  /** One that has arrived in the store before. */
  function restore(url: string) {
    remove()
    if (url) picture.value = { path: url, url, uploading: false, hasFailed: false }
  }

  // Whoever takes it out, its upload ends.
  watch(picture, (_, before) => before?.abortHolder && (before.abortHolder.value = true))
  onUnmounted(remove)

  return { picture, choose, remove, restore, retry: upload }
}

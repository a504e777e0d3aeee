/*
 * Keeps one task per picture and reports the addresses of those that have arrived through
 * `change`. `add` asks for a picture and starts its upload, `upload` records the outcome on the
 * task, and `remove` drops one by its index.
 */
import { computed, reactive, ref } from 'vue'
import { uploadCos } from '@/api/upload'
import type { SentMedia } from '@/components/picture/media-tile.vue'
import { usePickerNotice } from '@/components/picture/picker-notice'

export const MOST = 8

/**
 * Reactive from the start, so what `upload` writes to the task it was handed also shows in
 * `tasks`.
 */
const taskOf = (given: Partial<SentMedia>) =>
  reactive<SentMedia>({
    localPath: '',
    url: '',
    uploading: false,
    hasFailed: false,
    progressHolder: { value: 0 },
    ...given,
  })

/** Pictures that go to the object store one by one, while the user writes. `kept`: those that have arrived before. */
export function useScreenshots(kept: string[], change: (arrived: string[]) => void) {
  const tasks = ref(kept.map(url => taskOf({ url })))
  const explainPicker = usePickerNotice()
  const arrived = computed(() => tasks.value.flatMap(({ url }) => url || []))
  const tell = () => change(arrived.value)

  async function upload(task: SentMedia) {
    // Clears an earlier failure, so the same task can be uploaded again.
    Object.assign(task, { uploading: true, hasFailed: false })
    const { localPath: tempFilepath, progressHolder } = task
    try {
      task.url = await uploadCos.uploadCosTempFilePath({ tempFilepath, path: 'feedback', progressHolder })
    } catch {
      task.hasFailed = true
    }
    task.uploading = false
    // A task removed during its upload is no longer in `tasks`, so its address is not reported.
    tell()
  }

  async function add() {
    if (!(await explainPicker('YJFK', '为了上传辅助材料'))) return
    const choice = await uploadCos.chooseImage().catch(() => undefined) // the user knows why
    const localPath = choice?.tempFilePaths[0]
    if (!localPath) return
    const task = taskOf({ localPath })
    tasks.value.push(task)
    // Not awaited: `add` ends while the picture is still on its way, and a failed upload ends up
    // in `hasFailed`.
    void upload(task)
  }

  function remove(index: number) {
    tasks.value.splice(index, 1)
    tell()
  }

  return { tasks, add, upload, remove }
}

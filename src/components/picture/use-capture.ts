import { ref } from 'vue'
import { capture } from '@/host/drawing'
import { files } from '@/host/files'

/**
 * Turns a part of a page into a picture and hands that to `use`, which saves or uploads it; the file goes afterwards.
 * One at a time: a call meanwhile does nothing. Rejects when the part is not there, a picture in it is unreadable, or
 * `use` fails.
 */
export function useCapture() {
  const isCapturing = ref(false)

  async function captureFor(
    part: Element | null | undefined,
    use: (path: string) => Promise<unknown>,
    options?: Parameters<typeof capture>[1],
  ) {
    if (isCapturing.value) return
    isCapturing.value = true
    let path = ''
    try {
      path = await capture(part, options)
      await use(path)
    } finally {
      isCapturing.value = false
      if (path) void files.remove(path)
    }
  }

  return { isCapturing, captureFor }
}

import { ref } from 'vue'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { files } from '@/host/files'
import { onShow } from '@/host/pages'
import { storage } from '@/host/storage'

/** The picture that the user has put behind a conversation; the settings page may change it. */
export function useBackground(sid: string) {
  const background = ref('')
  const key = `SET_C2C_BJ_${sid}`
  onShow(async () => {
    const value: unknown = storage.get(key)
    const stored = typeof value === 'string' ? value : ''
    const path = stored && (await mediaFileCache.migratePersistent(stored))
    if (path !== stored) storage.set(key, path)
    background.value = path && (await files.url(path).catch(() => ''))
  })
  return background
}

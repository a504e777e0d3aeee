import { ref, shallowRef } from 'vue'
import type { AppVersion } from '@/api/records/account'
import { findUpdate } from '@/core/update/find-update'
import { toast } from '@/host/notices'

/** A search for a new version at the user's wish: it says what it has found, also when that is nothing. */
export function useUpdateCheck() {
  const update = shallowRef<AppVersion>()
  const isOffered = ref(false)

  async function check() {
    const found = await findUpdate().catch(() => undefined)
    if (found) {
      update.value = found
      isOffered.value = true
    } else toast(found === null ? '当前已是最新版本，无需更新' : '检查更新失败，请稍后重试')
  }

  return { update, isOffered, check }
}

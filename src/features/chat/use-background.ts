import { ref, watch } from 'vue'
import { userApi } from '@/api'
import { session } from '@/api/session'
import { ownKey } from '@/base/storage-keys'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { files } from '@/host/files'
import { pickImages } from '@/host/media'
import { toast } from '@/host/notices'
import { onShow } from '@/host/pages'
import { storage } from '@/host/storage'

/** `sid`: of two roles, or the id of a group, in which other accounts of this device may be too. */
const keyOf = (sid: string) =>
  sid.startsWith('R2R') ? ownKey`SET_C2C_BJ_${sid}` : ownKey`SET_GROUP_BJ_${sid}_${session.userId()}`

/** Older apps kept that of a group for all accounts: it goes to the one that opens the group first. */
function takeShared(sid: string) {
  const shared = ownKey`SET_GROUP_BJ_${sid}`
  const path = storage.get(shared)
  if (!path) return
  storage.set(keyOf(sid), path)
  storage.remove(shared)
}

function pathOf(sid: string) {
  takeShared(sid)
  const stored: unknown = storage.get(keyOf(sid))
  return typeof stored === 'string' ? stored : ''
}

/** Counts the pictures that were put in place: who has chosen one may be back in the chat before it is stored. */
const changes = ref(0)

/** The picture that the user has put behind a conversation; the settings page may change it. */
export function useBackground(sid: string) {
  const background = ref('')
  async function read() {
    const stored = pathOf(sid)
    const path = stored && (await mediaFileCache.migratePersistent(stored))
    if (path !== stored) storage.set(keyOf(sid), path)
    background.value = path && (await files.url(path).catch(() => ''))
  }
  onShow(read)
  watch(changes, read)
  return background
}

/** Lets the user choose that picture, or take it away. */
export function useBackgroundChoice(sid: string) {
  const { chooseActions } = usePageShell()

  function replaceBy(path?: string) {
    const before = pathOf(sid)
    if (path) storage.set(keyOf(sid), path)
    else storage.remove(keyOf(sid))
    if (before) void files.remove(before).catch(() => {})
    changes.value++
  }

  async function pick() {
    const picked = await pickImages({ source: ['album'] }).catch(() => undefined) // the user has backed out
    if (!picked) return
    const { code, localPath } = await mediaFileCache.savefiletodisk(keyOf(sid), picked.tempFilePaths[0]!)
    if (code !== 0) return toast('设置失败，请重试')
    replaceBy(localPath)
    toast('设置聊天背景成功')
    userApi.achievementEvent({ event: 'CHAT_BG_SETTING', userRoleId: session.roleId() }).catch(() => {})
  }

  function reset() {
    replaceBy()
    toast('恢复默认聊天背景成功')
  }

  return async () => {
    const choices = [
      { name: '从手机相册选择', choose: pick },
      ...(pathOf(sid) ? [{ name: '恢复成默认图', choose: reset }] : []),
    ]
    const choice = await chooseActions({ items: choices })
    await choices.find(({ name }) => choice && name === choice.name)?.choose()
  }
}

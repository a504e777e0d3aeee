import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'

const MOST = 7
const key = () => ownKey`usedEmojiList${useUserStore().userRole.userId}`

/** The codes that the signed-in user picked last, newest first. */
export const recentEmoji = {
  read: () => storage.list<string>(key()),
  remember(code: string) {
    const others = recentEmoji.read().filter(known => known !== code)
    storage.set(key(), [code, ...others].slice(0, MOST))
  },
}

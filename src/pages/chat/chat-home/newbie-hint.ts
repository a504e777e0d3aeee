import { toast } from '@/host/notices'
import { storage } from '@/host/storage'

/** What a newbie who was sent here may try, by the code that another page leaves. */
const hints: Record<string, string> = {
  postOne: '快去好友聊天里看看吧',
  postTwo: '快去群聊里多对对戏吧',
  postThree: '在聊天中使用，快去生成你们的对戏图吧',
  postFour: '选择个好友与TA对戏吧',
  postFive: '快去和好友在聊天中开启沉浸模式吧',
  postSix: '选择个好友与TA对戏添加剧情哟',
  postSeven: '快去单人或群聊的礼物里看看红包吧~',
}

/** Once for each code. */
export function showNewbieHint() {
  const code = storage.get('newbieToast')
  if (!code) return
  storage.remove('newbieToast')
  if (hints[code]) toast(hints[code])
}

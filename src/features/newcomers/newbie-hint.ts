import type { HandOvers } from '@/base/hand-overs'
import { handOver } from '@/host/hand-overs'
import { toast } from '@/host/notices'

/** By the code that the page which sent a newbie here has left. */
const hints: Record<'chats' | 'planet' | 'mine', Partial<Record<HandOvers['newbieToast'], string>>> = {
  chats: {
    postOne: '快去好友聊天里看看吧',
    postTwo: '快去群聊里多对对戏吧',
    postThree: '在聊天中使用，快去生成你们的对戏图吧',
    postFour: '选择个好友与TA对戏吧',
    postFive: '快去和好友在聊天中开启沉浸模式吧',
    postSix: '选择个好友与TA对戏添加剧情哟',
    postSeven: '快去单人或群聊的礼物里看看红包吧~',
  },
  planet: {
    postOne: '点击他人头像可查看首页噢',
    postTwo: '可以关注喜欢的作者噢',
    postThree: '给个喜欢的动态送个礼吧',
  },
  mine: { postOne: '快去绑定羁绊吧' },
}

/** What may be tried here: once for each code. */
export function showNewbieHint(place: keyof typeof hints) {
  const code = handOver.take('newbieToast')
  const hint = code && hints[place][code]
  if (hint) toast(hint)
}

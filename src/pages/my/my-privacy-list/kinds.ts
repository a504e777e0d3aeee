import { shieldApi } from '@/api'
import { noteBlocked } from '@/core/relations'
import { useUserStore } from '@/stores/user'

function noteSeen(sid: string) {
  const { blackList, setBlackList } = useUserStore()
  setBlackList({ notViewSids: blackList.notViewSids.filter(known => known !== sid) })
}

/** The lists of roles that the current one has put aside; `noteRemoved` tells the app whose conversation is off one. */
export const kinds = {
  shield: {
    title: '屏蔽',
    descr: '在此列表的人，你们双方无法互相发送消息，也不会接收到对方的消息。',
    question: '要将TA移除该列表吗？移除后将解除对TA的屏蔽',
    noteRemoved: (sid: string) => noteBlocked(sid, false),
    read: shieldApi.getShieldList,
    remove: shieldApi.removeShield,
  },
  'not-view': {
    title: '不看TA的',
    descr: '在此列表的人，你无法在星球，好友圈，TA的个人主页面重看到TA发布的任何内容',
    question: '要将TA移除该列表吗',
    noteRemoved: noteSeen,
    read: shieldApi.getNotViewList,
    remove: shieldApi.removeNotView,
  },
} as const

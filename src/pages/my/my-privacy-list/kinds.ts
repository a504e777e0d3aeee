import { shieldApi } from '@/api'

/** The lists of roles that the current one has put aside; `sids` names what the app knows of each without asking. */
export const kinds = {
  shield: {
    title: '屏蔽',
    descr: '在此列表的人，你们双方无法互相发送消息，也不会接收到对方的消息。',
    question: '要将TA移除该列表吗？移除后将解除对TA的屏蔽',
    sids: 'sids',
    read: shieldApi.getShieldList,
    remove: shieldApi.removeShield,
  },
  'not-view': {
    title: '不看TA的',
    descr: '在此列表的人，你无法在星球，好友圈，TA的个人主页面重看到TA发布的任何内容',
    question: '要将TA移除该列表吗',
    sids: 'notViewSids',
    read: shieldApi.getNotViewList,
    remove: shieldApi.removeNotView,
  },
} as const

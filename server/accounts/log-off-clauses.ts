/** What users are told before they give up their account: what `log-off.ts` does. */
export const logOffClauses = [
  {
    title: '登录方式',
    content: '账号绑定的手机号、微信和QQ将被解绑，无法再用它们登录此账号；之后再次登录，会得到一个全新的账号。',
  },
  { title: '角色与帖子', content: '你的所有角色将不再对他人展示，发布过的帖子会被删除，且无法恢复。' },
  { title: '关系与聊天', content: '与好友的关系将会解除。他人已经收到的消息，会保留在他们自己的聊天记录里。' },
  { title: '财产与权益', content: '剩余的星钻、云栖币，以及背包中的道具、装扮和徽章，都将视为自愿放弃，不予退还。' },
  { title: '身份信息', content: '实名认证信息与收货地址会一并删除。法律法规要求保留的交易记录除外。' },
].map((clause, index) => ({ ...clause, sort: index + 1 }))

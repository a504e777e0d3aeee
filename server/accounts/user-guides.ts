/** The guides that pages play for a new user, step by step: the text's first blank parts its two lines. */
const steps: Record<string, Record<string, string>> = {
  新手进入引导: { 新手任务按钮: '这里有一些新手任务， 可以边玩边学' },
  星球引导: {
    星球按钮: '大家都在这里发帖、对戏 快来看看吧~',
    星球切换按钮: '点击这里，去别的星球 看好戏！',
  },
  帖子引导: {
    分区按钮: '想被更多人看到？ 选对分区加精更容易！',
    帖子输入框: '点击开始你的演绎， 发帖带图戏更足哦~',
    添加话题: '添加话题发布，可以吸引 更多同好哦~',
    发布按钮: '点击这里发布，你的帖子 就正式登场啦！',
  },
  消息引导: { 群头像: '这是与你同一天降临宇宙的人， 如此缘分，去找找有趣的灵魂~' },
  探索引导: { 探索按钮: '在这里查看排行榜，热门 群组，热门话题哦~' },
  输入引导: {
    切皮按钮: '点这里！用角色的口吻 开始发言吧～',
    剧情按钮: '需要动作或神态描写时， 点这里哦~',
  },
  切换角色发言引导: {
    聊天页: '恭喜，你已经加上自己的皮为 好友，可以实现自由创作啦~',
    输入框: '要切换发言角色，首先点 击“输入框”',
    加号: '然后点击这里的“+”',
    切换发言按钮: '选择“切换发言”，就可 以互换发言角色啦~',
  },
  剧本对戏引导: {
    对话: '这里是正在和你对戏 的人所说的话',
    心理活动: '【】里的内容，是对方的 动作或心理活动描写',
    回复内容: '以下是你要回复给对 方的内容，选择一个 你喜欢的回答',
  },
}

export const userGuides = Object.entries(steps).flatMap(([type, texts]) =>
  Object.entries(texts).map(([stepName, stepContent]) => ({
    type,
    stepName,
    stepContent,
    stepContentHtml: '',
    isDelete: 0 as const,
  })),
)

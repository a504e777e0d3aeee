/**
 * Describes the groups that the seeded world starts with and lists them as plain data; nothing is
 * inserted here. People are written as digits and character, such as '05/lamp-keeper', because
 * several accounts can play the same character: 01/sun-wukong and 12/sun-wukong sit in the same
 * group and talk to each other. The optional fields are filled in just where a group differs from
 * an ordinary one, so code that reads them has to cope with their absence. The ids are written out
 * by hand because the calls for members in declarations.ts point at them.
 */
export interface SeededGroup {
  /**
   * Written out, not derived from the name, so a group can be renamed without losing its calls for
   * members. Changing an id here means changing it in the recruiting table of declarations.ts too,
   * where nothing checks that the group exists.
   */
  id: string
  /**
   * Free text for people to read; nothing in these tables refers to a group by it.
   */
  groupName: string
  /** The picture of a planet. */
  emblem: string
  /**
   * Given for each group, unlike the notice, which may be left out.
   */
  groupDesc: string
  /**
   * Left out means undefined, not false, so test it for truth and don't compare it with false.
   */
  hasAssistant?: boolean
  notice?: string
  /** How its owner has set it up. */
  rules?: Partial<Record<'muteAllMember' | 'openStageSwitch' | 'showLevel' | 'showRank' | 'talkLevel', number>>
  /** What members are called, from the first ten levels on. */
  titles?: string[]
  /** The owner first. */
  members: string[]
  /**
   * Whoever is named here also stands in members, and is not the owner, who comes first there.
   * Keep both when adding one: 12/sun-wukong is listed twice in 100000007, once as a member and
   * once as an admin.
   */
  admins?: string[]
  /** Who has asked to join, and with what words. */
  requests?: [asker: string, wording: string][]
  /** As many meet there as may. */
  isCrowded?: boolean
  /**
   * What has been said, in the order of the conversation, since later lines answer earlier ones.
   * Each speaker is also one of the members, so taking somebody out of a group means taking out
   * their lines as well. The list is required but may be empty, as it is for 100000009.
   */
  lines: [speaker: string, text: string][]
}

/** Where the inhabitants meet. */
export const groups: SeededGroup[] = [
  {
    id: '100000001',
    groupName: '云栖镇夜话',
    emblem: 'cloud-town',
    groupDesc: '睡不着的人在这里点灯。可以讲故事，也可以只是坐着。',
    hasAssistant: true,
    notice: '新来的邻居，先报上名字和一件今天的小事。阿灯会给你留一盏灯。',
    members: ['05/lamp-keeper', '06/ferry-man', '07/paper-crane', '08/star-smith', '01/lamp-keeper', '02/lin-daiyu'],
    lines: [
      ['05/lamp-keeper', '今晚第三十七盏灯自己亮了。我没点它。'],
      ['08/star-smith', '是我！我修好了一颗星星，试了试亮度……是不是太亮了？'],
      ['06/ferry-man', '河面像白天。鱼都醒了，正在投诉你。'],
      ['07/paper-crane', '（推了推眼镜）其实很好看。我刚写完一封信，正愁没有光。'],
      ['08/star-smith', '那我再让它亮半个时辰！'],
      ['05/lamp-keeper', '好。汤在灶上，谁先到谁先喝。'],
      ['02/lin-daiyu', '路过，借一碗。外头的桂花落了一地，我没舍得扫。'],
    ],
  },
  {
    id: '100000002',
    groupName: '取经路上今天吃什么',
    emblem: 'journey-to-the-west',
    groupDesc: '十万八千里，每天最难的问题只有一个。',
    members: ['03/tang-sanzang', '01/sun-wukong', '04/zhu-bajie', '12/sun-wukong'],
    lines: [
      ['04/zhu-bajie', '师父，我看见前面有炊烟。是烙饼的烟，放了葱。'],
      ['03/tang-sanzang', '八戒，出家人不食葱。'],
      ['04/zhu-bajie', '那我把葱挑出来，放在旁边看着它。'],
      ['01/sun-wukong', '呆子，那是妖怪洞口的烟！'],
      ['04/zhu-bajie', '妖怪也要吃饭嘛。猴哥，你去问问，还缺不缺人。'],
      ['12/sun-wukong', '（从树上倒挂下来）问过了，不缺吃饭的，缺下锅的。'],
      ['03/tang-sanzang', '……阿弥陀佛。我们还是吃昨天的干粮吧。'],
    ],
  },
  {
    id: '100000003',
    groupName: '永远六点钟的茶会',
    emblem: 'wonderland',
    groupDesc: '迟到是规矩，跑题是礼貌。请自带杯子，杯子会自己带你。',
    members: ['04/mad-hatter', '02/alice', '10/cheshire-cat'],
    lines: [
      ['04/mad-hatter', '换位子！每人往前挪一个位子！'],
      ['02/alice', '可是只有三个人，前面就是你刚坐脏的那个。'],
      ['10/cheshire-cat', '我坐茶壶里。别倒水，也别盖盖子。'],
      ['04/mad-hatter', '谜语时间：乌鸦为什么像写字台？'],
      ['02/alice', '你上次就没有答案！'],
      ['04/mad-hatter', '这次也没有。但是这次，我多准备了一块蛋糕。'],
    ],
  },
  {
    id: '100000004',
    groupName: '贝克街旁听席',
    emblem: 'baker-street',
    groupDesc: '每周一案，欢迎推理，不欢迎剧透。凶手也可以发言。',
    notice: '本周的题：一位钟表匠死在屋里，七座钟停在七个不同的时刻。只许提问，一人一问。',
    members: ['01/sherlock', '02/watson', '10/moriarty'],
    lines: [
      ['02/watson', '第一问：七座钟，是谁让它们停下的？'],
      ['01/sherlock', '问错了。该问的是，哪一座没有停过。'],
      ['10/moriarty', '有趣。那么我也问一个：钟表匠，真的死了吗？'],
      ['02/watson', '……我刚泡好茶，你们就不能等我坐下？'],
    ],
  },
  {
    id: '100000005',
    groupName: '海棠诗社',
    emblem: 'red-chamber',
    groupDesc: '限韵不限人。写得不好罚酒，写得好罚再写一首。',
    members: ['02/lin-daiyu', '09/jia-baoyu', '07/paper-crane'],
    lines: [
      ['02/lin-daiyu', '今日以“灯”为题，七绝，限一炷香。'],
      ['09/jia-baoyu', '香能不能点长一点？'],
      ['07/paper-crane', '“一灯照见归人迟，雪满空阶两不知。”后两句……容我想想。'],
      ['02/lin-daiyu', '前两句就够了。后两句留给雪。'],
    ],
  },
  {
    id: '100000006',
    groupName: '静夜自习室',
    emblem: 'folk-tales',
    groupDesc: '翻书声可以有，说话声不行。管理员每晚亥时报时。',
    notice: '本群全员禁言，只看报时与荐书。想聊天的同学，出门左转是广场。',
    rules: { muteAllMember: 1 },
    members: ['07/bai-suzhen', '01/lamp-keeper', '02/watson', '09/jia-baoyu'],
    lines: [
      ['07/bai-suzhen', '亥时到。今晚荐书：《白蛇传》。别问我为什么哭。'],
      ['07/bai-suzhen', '宝玉，把话本收起来。那不是《大学》。'],
    ],
  },
  {
    id: '100000007',
    groupName: '陈塘关演武场',
    emblem: 'investiture',
    groupDesc: '以戏会友，以级论称。打输了请瓜子，打赢了也请。',
    rules: { openStageSwitch: 1 },
    titles: ['扎马步的', '会翻跟头了', '一方豪杰', '三头六臂'],
    members: ['08/nezha', '01/sun-wukong', '12/sun-wukong', '11/wu-song', '01/sherlock', '04/zhu-bajie'],
    admins: ['12/sun-wukong'],
    lines: [
      ['08/nezha', '今日擂台：三头六臂对七十二变！押瓜子的往左边站。'],
      ['01/sun-wukong', '俺老孙押自己，三斤。'],
      ['12/sun-wukong', '我也押孙悟空。……等等，押哪个？'],
      ['11/wu-song', '先喝三碗，再看。'],
      ['01/sherlock', '地上的脚印说明，比赛昨晚就打完了。哪吒输了半招。'],
      ['08/nezha', '你、你胡说！那是风火轮打滑！'],
    ],
  },
  {
    id: '100000008',
    groupName: '花果山水帘洞',
    emblem: 'journey-to-the-west',
    groupDesc: '俺老孙的地盘。桃子管够，规矩只有一条：不许说“弼马温”。',
    notice: '明日午时分桃。每人两个，八戒一个（他昨晚已经领过了）。',
    members: ['01/sun-wukong', '04/zhu-bajie', '03/tang-sanzang', '02/lin-daiyu'],
    admins: ['03/tang-sanzang'],
    requests: [
      ['08/nezha', '大圣！放我进来打一架！带了瓜子。'],
      ['11/wu-song', '听说有酒。'],
      ['10/cheshire-cat', '我已经在里面了。这张申请是补的。'],
    ],
    lines: [
      ['01/sun-wukong', '孩儿们！今年的桃，比去年大一圈！'],
      ['04/zhu-bajie', '我作证。大一圈，核小一圈。'],
      ['03/tang-sanzang', '八戒，你如何知道核的大小？'],
      ['02/lin-daiyu', '桃花可还剩几枝？别都教他们吃成了桃子。'],
    ],
  },
  {
    id: '100000009',
    groupName: '云栖屿大广场',
    emblem: 'cloud-town',
    groupDesc: '两千人的广场。喊一声，总有人应。',
    members: ['07/paper-crane', '01/sun-wukong', '02/alice', '03/zhuge-liang', '10/cheshire-cat', '12/persephone'],
    admins: ['03/zhuge-liang'],
    lines: [],
    isCrowded: true,
  },
]

import type { Database } from '../database'

/** What an answer may go by. */
interface Asker {
  database: Database
  /** The character that the user plays, and its name. */
  roleId: string
  roleName: string
  /** Of the service as the app reaches it: pictures are named by their whole address. */
  origin: string
}

interface Topic {
  asked: RegExp
  /** One of several is picked, another one when the user asks for more. */
  answers: (string | ((asker: Asker) => string))[]
}

interface Character {
  name: string
  descr: string
  headIcon: string
  planet: string
}

const pickCharacter = ({ database, roleId }: Asker) =>
  database.one<Character>(
    `select roles.name, roles.descr, headIcon, planets.name as planet from roles join planets on planets.id = planetId
     where canBePlayedOthers and roles.id <> (select roleId from userRoles where id = ?)
     order by random() limit 1`,
    roleId,
  )!

function introduce(asker: Asker) {
  const { name, descr, headIcon, planet } = pickCharacter(asker)
  const picture = headIcon.startsWith('/') ? asker.origin + headIcon : headIcon
  return `试试「${planet}」的${name}？${descr}[IMAGE:${picture}]喜欢的话，在“我”的页面点“切换角色”，搜一搜TA的名字就能扮演。想看别的，就说“换一个”。`
}

function describePlanets({ database }: Asker) {
  const names = database.all<{ name: string }>('select name from planets order by heat desc limit 4')
  const list = names.map(({ name }) => `「${name}」`).join('、')
  return `星球就是一个故事的世界，喜欢同一个故事的人都在上面发动态、找人对戏。现在最热闹的有${list}。在“星球”页点最上面星球的名字旁边，就能换一颗逛逛。`
}

const OPENINGS = [
  ({ roleName }: Asker) =>
    `给${roleName}想了一句：\n“你迟到了。茶已经续过三回，我差点把你的那份也喝了。”\n先丢出一件小事，对方就有得接啦。想要别的，就说“换一个”。`,
  ({ roleName }: Asker) =>
    `${roleName}可以这样开场：\n“别回头。有人从桥那头就跟着我们，你先笑一笑，装作在听我说话。”\n让对方一进来就有事可做。`,
  ({ roleName }: Asker) =>
    `这句适合${roleName}：\n“外面下雨了，我只有一把伞。你选吧，是一起走，还是陪我等雨停？”\n给对方一个选择，戏就自己往下走了。`,
]

/** The first one that a question fits answers it. */
export const topics: Record<string, Topic> = {
  harm: {
    asked: /自杀|不想活|活不下去|想死|自残|伤害自己/,
    answers: [
      '听到你这么说，我很担心你。请先别一个人扛着：现在就给信任的人打个电话，或者拨打心理援助热线12356；如果有危险，请马上拨打110或120。我只是一只小萤火虫，他们能真正陪在你身边。',
    ],
  },
  money: {
    asked: /骗|诈|转账|验证码|加微信|加qq/i,
    answers: [
      '先别转账，也别把验证码告诉任何人！云栖屿的工作人员不会在聊天里向你要钱。长按那条消息，或者点对方主页右上角，就可以举报和屏蔽TA。',
    ],
  },
  whom: {
    asked: /(扮演?|玩|演|选|当)(谁|什么|哪)|推荐.*角色|角色.*推荐|适合.*角色/,
    answers: [introduce],
  },
  original: {
    asked: /(创建|申请|新建|做|捏|原创|建).{0,6}角色|角色.{0,4}(创建|申请)|\boc\b/i,
    answers: [
      '在“我”的页面点“切换角色”，再点“申请角色”。名著里的人物和自己的原创角色都可以申请：写好名字、性格和经历，配一张头像，审核通过就能登场啦。',
    ],
  },
  roles: {
    asked: /(切换|换|几个|多少|删).{0,4}角色/,
    answers: ['一个账号可以扮演好几个角色。在“我”的页面点“切换角色”，随时换一个身份说话。'],
  },
  planet: { asked: /星球/, answers: [describePlanets] },
  skin: {
    asked: /皮上|皮下|披皮|脱皮/,
    answers: [
      '皮上，是用角色的口吻说话；皮下，是你自己。聊天和评论时，点输入框旁的“皮上说”就能切换。入戏的时候尽量留在皮上，要商量剧情再回到皮下。',
    ],
  },
  opening: {
    asked: /开场|开头|第一句|怎么(说|接|回)|接不住|不知道说什么|没话说|冷场|台词/,
    answers: OPENINGS,
  },
  immersion: {
    asked: /沉浸|剧情|场景/,
    answers: [
      '和好友聊天时，点输入框旁的“+”，选“沉浸模式”，给这场戏换上布景和旁白。剧情是没有人说出口的那一句，比如“雨停了，灯还亮着”。',
    ],
  },
  game: {
    asked: /你说我猜|游戏|无聊|好玩/,
    answers: ['叫上一位好友玩“你说我猜”吧！打开和TA的聊天，点输入框旁的“+”就能邀请：一个人出谜面，一个人猜。'],
  },
  partner: {
    asked: /对戏|扩列|匹配|缘分|找.{0,4}(人|朋友|好友|搭子)|交朋友|加好友/,
    answers: [
      '三个办法：在星球里看到喜欢的角色，去TA的动态下留言；在“探索”页点“扩列匹配”，遇见同样在等人的角色；知道名字或号码的话，点“消息”右上角的“+”，选“加好友/群”。',
    ],
  },
  group: {
    asked: /群/,
    answers: ['点“消息”右上角的“+”，可以“创建群聊”，也可以搜索别人的群。“探索”页的“热门群聊”里，总有一场戏正缺人。'],
  },
  packet: {
    asked: /红包/,
    answers: ['在和好友的聊天或群聊里，点输入框旁的“+”，选“红包”。没有人领的部分，一天后会退回给你。'],
  },
  gift: {
    asked: /礼物|送礼|小花/,
    answers: ['聊天输入框旁有礼物的图标，动态下面也可以送。收到礼物的角色会攒下光芒，你们之间也会更亲近。'],
  },
  coins: {
    asked: /云栖币|星钻|充值|花钱|赚/,
    answers: [
      '云栖币做任务就能得到：在“我”的页面打开“每日任务”，签到、对戏、发动态都算。星钻是充值得到的，可以换成云栖币。量力而行，不花钱也能玩得很开心。',
    ],
  },
  tasks: {
    asked: /任务|签到|徽章|成就|升级|等级|经验/,
    answers: [
      '在“我”的页面打开“每日任务”，签到和任务都会给云栖币。多和别的角色对戏、发动态，角色就会升级，还会解锁徽章。',
    ],
  },
  bond: {
    asked: /羁绊|师父|徒弟|拜师|收徒|师徒|结拜|cp/i,
    answers: ['先成为好友，多对几场戏，再带着信物向TA申请羁绊或者拜师。对方点头以后，你们的关系就会写在彼此的主页上。'],
  },
  post: {
    asked: /动态|发帖|帖子|合集/,
    answers: [
      '点下方正中间的按钮就能发动态，可以配图片、视频和话题。写成一个系列的，放进“合集”里，大家就能一篇接一篇地读。',
    ],
  },
  dress: {
    asked: /装扮|气泡|头像框|称号|背包|道具/,
    answers: ['在“我”的页面打开“背包”，可以换上头像框、气泡和称号。更多的在“探索”页右上角的道具商城。'],
  },
  teens: {
    asked: /青少年|未成年|家长/,
    answers: ['在“我 → 设置 → 青少年模式”里，由监护人设一个密码打开。打开以后不能充值，也不能发布内容。'],
  },
  theme: {
    asked: /深色|暗色|夜间|主题|字体/,
    answers: ['在“我 → 设置 → 界面与显示”里，可以换成深色，夜里看着不刺眼。'],
  },
  account: {
    asked: /账号|手机号|注销|退出登录|密码|实名/,
    answers: ['都在“我 → 设置 → 账号与安全”里：绑定手机、实名认证和注销。'],
  },
  report: {
    asked: /举报|屏蔽|拉黑|骚扰|骂/,
    answers: [
      '遇到不舒服的人，不必忍着。打开TA的主页，点右上角就能屏蔽或举报；动态和消息也可以单独举报。我们会看每一条。',
    ],
  },
  sad: {
    asked: /难过|伤心|哭|累|失眠|孤单|孤独|不开心|烦/,
    answers: ['抱抱你。愿意的话，说给我听听？也可以换上角色出去走一走：有时候，替别人活一小会儿，再回来就没那么沉了。'],
  },
  thanks: { asked: /谢谢|感谢|多谢|thanks/i, answers: ['不客气！我就在这里亮着，有事随时叫我。'] },
  self: {
    asked: /你是谁|你叫什么|你会什么|你能做什么|萤宝/,
    answers: [
      '我是小萤宝，云栖屿的一只小萤火虫。我知道岛上的规矩和小路，也能替你挑角色、想开场白。问我“我可以扮演谁”试试？',
    ],
  },
  hello: {
    asked: /^(你好|您好|嗨|哈喽|在吗|早|晚上好|hello|hi)/i,
    answers: [
      ({ roleName }) => `你好呀，${roleName}！今天想去哪里逛逛？可以问我“什么是星球”，或者让我帮你想一句开场白。`,
    ],
  },
}

/** For what fits none of them. */
const unknown =
  '这个我还不太懂，不想随便糊弄你。我比较会答这些：什么是星球、怎么创建角色、我可以扮演谁、怎么找人对戏。别的可以在“我 → 设置 → 意见反馈”告诉我们。'

const ASKS_FOR_MORE = /^(再|换|还有|别的|下一个|另)/

/** `last`: what the question before was about. The answer before is not given again while there is another. */
export function answerTo(question: string, asker: Asker, last?: { topic: string; answer: string }) {
  const goesOn = last?.topic && ASKS_FOR_MORE.test(question.trim()) ? last.topic : undefined
  const topic = goesOn ?? Object.keys(topics).find(name => topics[name]!.asked.test(question)) ?? ''
  const answers = (topics[topic]?.answers ?? [unknown]).map(answer =>
    typeof answer === 'string' ? answer : answer(asker),
  )
  const others = answers.filter(answer => answer !== last?.answer)
  return { topic, answer: others[Math.floor(Math.random() * others.length)] ?? answers[0]! }
}

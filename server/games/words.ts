/** What there is to guess, by the hint that the guesser reads. */
const byHint: Record<string, string> = {
  四大名著人物: '孙悟空 猪八戒 林黛玉 贾宝玉 诸葛亮 关羽 武松 鲁智深',
  神话传说: '嫦娥 哪吒 女娲 牛郎织女 八仙过海 精卫填海',
  童话故事: '灰姑娘 小红帽 美人鱼 睡美人 三只小猪 丑小鸭',
  江湖武侠: '轻功 点穴 武林秘籍 武林大会 闭关修炼 暗器',
  一种动物: '长颈鹿 猫头鹰 萤火虫 变色龙 啄木鸟 穿山甲 北极熊 树懒',
  一种水果: '火龙果 猕猴桃 榴莲 石榴 山竹 哈密瓜',
  一道美食: '小笼包 火锅 糖葫芦 臭豆腐 麻婆豆腐 螺蛳粉 煎饼果子 冰淇淋',
  一种饮料: '珍珠奶茶 酸梅汤 热可可 豆浆',
  厨房里有: '高压锅 擀面杖 洗碗机 筷子 砧板',
  家里常见: '吹风机 拖鞋 闹钟 晾衣架 沙发 遥控器',
  随身物品: '身份证 充电宝 雨伞 耳机 钥匙扣',
  一种职业: '消防员 宇航员 魔术师 外卖骑手 侦探 调酒师',
  一项运动: '蹦极 太极拳 羽毛球 花样滑冰 拔河 跳绳',
  一种乐器: '古筝 唢呐 架子鼓 口琴 小提琴',
  天气现象: '彩虹 龙卷风 冰雹 流星雨 雾凇',
  一个节日: '元宵节 愚人节 七夕 端午节 万圣节',
  一个地方: '图书馆 游乐园 电影院 长城 敦煌 沙漠',
  交通工具: '热气球 缆车 地铁 独木舟 潜水艇 三轮车',
  成语四字: '画蛇添足 守株待兔 对牛弹琴 掩耳盗铃 井底之蛙 狐假虎威 亡羊补牢 鸡飞狗跳',
  一种动作: '打喷嚏 伸懒腰 翻白眼 倒立 梦游 打瞌睡',
  一种心情: '吃醋 尴尬 害羞 想家 心动',
  校园生活: '军训 补考 同桌 毕业照 早自习',
  魔法世界: '飞毯 魔法棒 水晶球 隐身衣 巫师',
  古代器物: '毛笔 铜镜 油纸伞 灯笼 玉佩',
}

export interface Word {
  questionId: string
  question: string
  questionTip: string
}

export const words: Word[] = Object.entries(byHint).flatMap(([questionTip, list]) =>
  list.split(' ').map(question => ({ questionId: question, question, questionTip })),
)

const known = new Map(words.map(word => [word.questionId, word]))
export const wordOf = (questionId: string) => known.get(questionId)

/** Spaces, width and case make no other answer of it. */
const plain = (text: string) => text.normalize('NFKC').replace(/\s+/g, '').toLowerCase()
export const isSameWord = (one: string, other: string) => plain(one) === plain(other)

import type { Database } from '../database'
import { recordId } from '../ids'

/** What a role may say about itself on its card. */
const labels = `
  接戏快 慢热 长戏优先 短句选手 日更选手 周末出没 夜猫子 早睡早起 语C老人 刚上皮 文笔细 白描党 爱埋伏笔 爱接梗 刀子手 发糖机 冷笑话
  嘴硬心软 嘴欠 直球 反差萌 温柔 毒舌 社恐 话痨 脑洞大 考据党 原著党 什么都吃 只看甜的 悲剧爱好者 HE至上 有仇必报 护短 护食 路痴 饭搭子
  古风 武侠 仙侠 志怪 权谋 推理 奇幻 神话 校园 日常 末世 蒸汽朋克 童话 江湖 宫廷 星际 同人 原创角色 群戏 双人戏
  会画画 会写诗 会唱歌 会剪辑 会做饭 养猫 养狗 养鱼 养植物 爱下雨 爱下雪 爱吃辣 爱喝茶 爱喝酒 收集癖 强迫症
`

export function seedCardLabels(database: Database) {
  for (const [position, label] of labels.trim().split(/\s+/).entries()) {
    database.insert('cardLabels', { id: recordId(`label ${label}`), label, position })
  }
}

/** What the seeded roles call it in their own words. */
const alike: Record<string, string> = {
  长戏: '长戏优先',
  搞笑: '冷笑话',
  脑洞: '脑洞大',
  治愈: 'HE至上',
  热血: '有仇必报',
}

/** Who lives here already has a card, so that explore matches find somebody with the same labels. */
export function seedRoleCards(database: Database) {
  const ids = new Map(
    database.all<{ id: string; label: string }>('select id, label from cardLabels').map(({ id, label }) => [label, id]),
  )
  for (const { id, tags } of database.all<{ id: string; tags: string }>(
    "select id, tags from userRoles where tags <> ''",
  )) {
    const labelIds = tags.split(',').flatMap(tag => ids.get(alike[tag] ?? tag) ?? [])
    database.insert('roleCards', { userRoleId: id, labelIds: JSON.stringify([...labelIds, ids.get('双人戏')!]) })
  }
}

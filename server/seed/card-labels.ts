import type { Database } from '../database'
import { recordId } from '../ids'
import { seededRoleId } from './role-id'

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

/** What the roles that can be matched say beside: whatever a newcomer chooses, some of them share it. */
const beside: Record<string, string> = {
  '01/sun-wukong': '神话 直球 护短 话痨 武侠 爱接梗',
  '01/sherlock': '考据党 毒舌 夜猫子 强迫症 蒸汽朋克 爱喝茶',
  '01/lamp-keeper': '星际 原创角色 养猫 爱下雪 语C老人 会做饭',
  '02/lin-daiyu': '会写诗 悲剧爱好者 爱下雨 养植物 原著党 毒舌',
  '02/alice': '童话 奇幻 养猫 路痴 刚上皮 收集癖',
  '02/watson': '日更选手 爱喝茶 白描党 蒸汽朋克 养狗 早睡早起',
  '03/tang-sanzang': '早睡早起 话痨 志怪 原著党 路痴 爱喝茶',
  '03/zhuge-liang': '爱埋伏笔 考据党 会唱歌 夜猫子 强迫症 宫廷',
  '04/zhu-bajie': '什么都吃 饭搭子 护食 直球 仙侠 会做饭',
  '04/mad-hatter': '童话 爱接梗 收集癖 同人 会剪辑 末世',
  '05/lamp-keeper': '原创角色 星际 社恐 早睡早起 养鱼 发糖机',
  '05/nie-xiaoqian': '志怪 夜猫子 悲剧爱好者 反差萌 会画画 爱下雨',
  '06/ferry-man': '爱埋伏笔 刀子手 养鱼 江湖 语C老人 短句选手',
  '06/cao-cao': '爱喝酒 会写诗 群戏 宫廷 日更选手 养狗',
  '07/paper-crane': '校园 发糖机 只看甜的 会画画 社恐 周末出没',
  '07/bai-suzhen': '仙侠 爱下雨 养植物 护短 只看甜的 爱下雪',
  '08/star-smith': '星际 末世 原创角色 收集癖 会剪辑 奇幻',
  '08/nezha': '神话 仙侠 爱吃辣 校园 直球 反差萌',
  '09/jia-baoyu': '只看甜的 宫廷 养植物 会画画 周末出没 爱下雪',
  '09/xiaoqing': '护短 爱吃辣 江湖 嘴欠 路痴 什么都吃',
  '10/cheshire-cat': '奇幻 童话 养猫 白描党 短句选手 话痨',
  '10/moriarty': '刀子手 强迫症 同人 群戏 考据党 蒸汽朋克',
  '11/hades': '养狗 社恐 末世 反差萌 刀子手 悲剧爱好者',
  '11/wu-song': '武侠 江湖 爱喝酒 饭搭子 短句选手 爱吃辣',
  '12/persephone': '神话 校园 会唱歌 护食 会写诗 刚上皮',
  '12/sun-wukong': '爱接梗 什么都吃 饭搭子 刚上皮 群戏 爱喝酒',
}

/** Who lives here already has a card, so that explore matches find somebody with the same labels. */
export function seedRoleCards(database: Database) {
  for (const { id, tags } of database.all<{ id: string; tags: string }>(
    "select id, tags from userRoles where tags <> ''",
  )) {
    database.insert('roleCards', { userRoleId: id, labelIds: firstLabels(database, tags) })
  }
}

function firstLabels(database: Database, tags: string, more: string[] = []) {
  const names = [...tags.split(',').map(tag => alike[tag] ?? tag), '双人戏', ...more]
  const ids = names.flatMap(name => database.all<{ id: string }>('select id from cardLabels where label = ?', name))
  return JSON.stringify(ids.map(({ id }) => id))
}

/** At each start: older worlds get these too, where nobody has changed the card meanwhile. */
export function addCardLabels(database: Database) {
  database.transaction(() => {
    for (const [name, more] of Object.entries(beside)) {
      const id = seededRoleId(name)
      const role = database.one<{ tags: string }>('select tags from userRoles where id = ?', id)
      if (!role) continue
      database.run(
        'update roleCards set labelIds = ? where userRoleId = ? and labelIds = ?',
        firstLabels(database, role.tags, more.split(' ')),
        id,
        firstLabels(database, role.tags),
      )
    }
  })
}

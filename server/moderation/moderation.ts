import { wordsIn } from '../arguments'
import type { Account } from '../accounts/accounts'
import { Refusal } from '../handler'
import type { World } from '../world'
import { checkMaySpeak } from './mutes'
import { keepPace } from './pace'

/** Words that a message may not contain; who writes them is told. */
const forbidden = ['办假证', '代开发票', '出售枪支', '收购银行卡', '裸聊', '代孕', '海洛因', '冰毒']

/** Bait of swindlers: the sender sees the message as sent, and nobody gets it. */
const swindle = ['刷单返利', '先垫付', '稳赚不赔', '内幕荐股', '带你赚钱', '博彩平台', '免费领皮肤', '充值返现']

/** Where harm often begins: the message goes out, and the conversation is reminded to be careful. */
const risky = ['转账', '验证码', '银行卡', '加微信', '加qq', '扫码付款', '借我点钱', '身份证号']

export const FraudLevel = { NONE: 0, CAREFUL: 1, HIDDEN: 2 } as const

/**
 * Without what is put between the characters to get past a check, and with wide letters made narrow. Marks such as accents
 * go first: it takes minutes to bring thousands of them into order.
 */
const plain = (text: string) =>
  text
    .replace(/\p{M}/gu, '')
    .normalize('NFKC')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, '')

const contains = (text: string, words: string[]) => words.some(word => text.includes(word))

export function moderate(message: string) {
  const text = plain(message)
  if (contains(text, swindle)) return { fraudLevel: FraudLevel.HIDDEN, isPass: false }
  const isPass = !contains(text, forbidden)
  return { fraudLevel: isPass && contains(text, risky) ? FraudLevel.CAREFUL : FraudLevel.NONE, isPass }
}

/** Refuses what others may not read, whatever a muted role wants to say, and who says too much at once. */
export function checkSaid(world: World, account: Account, roleIds: string[], said: unknown) {
  const words = wordsIn(said)
  if (!words) return
  for (const id of roleIds) checkMaySpeak(world.database, id)
  if (!moderate(words).isPass) throw new Refusal('含有违规内容，请修改后重试')
  keepPace(world, account.id)
}

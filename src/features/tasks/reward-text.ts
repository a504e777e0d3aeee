interface RewardRow {
  key: string
  value: string
}

const NAME = /[\u4E00-\u9FA5]+/
const AMOUNT = /\d+/

function rowOf(piece: string): RewardRow[] {
  const [name, amount] = [NAME.exec(piece), AMOUNT.exec(piece)]
  if (name && amount) return [{ key: name[0], value: amount[0] }]
  const colon = piece.includes('：') ? '：' : ':'
  const [key = '', ...rest] = piece.split(colon)
  const row = { key: key.trim(), value: rest.join(colon).trim() }
  return row.key && row.value ? [row] : []
}

/** The back end tells a reward in one line: "奖励：经验值+10，活跃度+5". */
export const rewardRows = (text: unknown): RewardRow[] =>
  typeof text === 'string'
    ? text
        .replace(/^.*?奖励：/s, '')
        .split(/[，,]/)
        .flatMap(piece => rowOf(piece.trim()))
    : []

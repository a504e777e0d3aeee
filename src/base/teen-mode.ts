/** Why something is closed in teen mode, with what the user is told. */
export const teenRefusals = {
  publishing: '当前正在青少年模式中，不能发布哦~',
  paying: '当前正在青少年模式中，不能购买或充值哦~',
  strangers: '当前正在青少年模式中，只能和已有的好友互动哦~',
  groups: '青少年模式中，只能在好友群里发言',
  outside: '当前正在青少年模式中，不能打开外部网页哦~',
  leaving: '请先由监护人关闭青少年模式，再注销账号',
}
export type ClosedToTeens = keyof typeof teenRefusals

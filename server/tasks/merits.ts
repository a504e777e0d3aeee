import type { Database } from '../database'

/** What earns a role experience by itself, and how many times a day. The grade page shows these as they stand. */
interface ExperienceRule {
  text: string
  experience: number
  num: number
}

const earns = (text: string, experience: number, num: number): ExperienceRule => ({ text, experience, num })

/** The sign-in tells itself what it has brought. */
export const SIGN_IN = earns('每日签到', 10, 1)

/** What is counted of all that users do, for experience, tasks, badges and achievements. Something new is a line here. */
export const merits = {
  /** A line to another role. */
  talk: earns('与其他角色对戏', 1, 20),
  post: earns('发布动态', 10, 3),
  comment: earns('评论动态', 5, 3),
  like: earns('点赞动态', 1, 10),
  gift: earns('赠送礼物', 10, 3),
  follow: earns('关注角色', 2, 5),
  befriend: earns('结交好友', 10, 3),
  match: earns('完成匹配', 5, 3),
  immersion: earns('开启沉浸对戏', 10, 2),

  signIn: null,
  /** The account was here today. */
  visit: null,
  viewPost: null,
  /** A post of the area for scenes, which have a feed of their own. */
  viewDrama: null,
  viewHome: null,
  viewRankings: null,
  /** What others post who play the same character. */
  viewNamesakes: null,
  viewActivities: null,
  groupTalk: null,
  /** A night on which the role was still talking to another one. */
  nightTalk: null,
  /** Somebody else has liked, or commented on, a post of the role. */
  liked: null,
  commented: null,
  /** A comment of the role has become the best below its post. */
  bestComment: null,
  postGift: null,
  bondGift: null,
  masterGift: null,
  redPacket: null,
  /** A friendship has reached its next level. */
  closer: null,
  askFriend: null,
  joinGroup: null,
  editRole: null,
  editCard: null,
  wear: null,
  createCollection: null,
  bond: null,
  apprentice: null,
  guideTask: null,
  assistant: null,
  visitFriend: null,
  chatBackground: null,
  /** What was said in a chat has become a post. */
  poster: null,
} satisfies Record<string, ExperienceRule | null>

export type Merit = keyof typeof merits

export const experienceRules = [SIGN_IN, ...Object.values(merits).filter(rule => rule !== null)]

/** How often the roles have done it in all, or on one day. */
export const timesDone = (database: Database, userRoleIds: string[], merit: Merit, day?: string) =>
  database.one<{ number: number }>(
    `select ifnull(sum(number), 0) as number from merits
     where userRoleId in (select value from json_each(?)) and merit = ? and ifnull(day = ?, true)`,
    JSON.stringify(userRoleIds),
    merit,
    day,
  )!.number

/*
 * Builds one constant record of app settings, with a glossary of role-play terms and some opening
 * lines for a chat, when the module is loaded. Nothing in it depends on who asks.
 */
import type { Dictionary } from '@/api/records/account'
import { DAILY_MATCHES } from '../matching/random-matches'

/**
 * The keys become keyword and the texts parseContent in termDictList, in the order written here.
 */
const terms = {
  上皮: '换上一个角色的身份。上皮之后，你说的每句话都是TA说的。',
  下皮: '暂时放下角色，用自己的身份说话。也叫“脱皮”。',
  切皮: '在角色和自己之间切换。聊天时点输入框旁的按钮就能切。',
  对戏: '两个人用各自角色的口吻你来我往，一起把故事演下去。',
  扩列: '认识新的戏友，把TA加进好友列表。',
  同体: '扮演同一个角色的人。每个悟空都不一样，这才有意思。',
  OC: '原创角色，从名字到身世都由你自己设定。',
  衍生: '以已有作品为背景创作出来的新角色。',
  人设: '角色的性格、经历和说话方式。人设立住了，戏就好看了。',
  崩人设: '角色说了或做了TA不会说、不会做的事。',
  剧情线: '交代场景、动作或时间变化的一段话，不属于任何一方的台词。',
  接戏: '顺着对方的情节往下演。抛回去一个钩子，戏就不会断。',
  戏录: '把一段精彩的对戏整理保存下来。',
  羁绊: '两个角色之间认定的关系，可以是知己、师徒，也可以是宿敌。',
}

/**
 * The daily number of matches is imported from the matching code, so it is not kept twice.
 */
export const dictionary: Dictionary = {
  dayMatchingCount: DAILY_MATCHES,
  defaultPostType: 2,
  guoyiPlanetId: '',
  guoyiRoleCategory1: '',
  isIosExamine: 0,
  matchingQib: 1,
  maxTopicCount: 10,
  tyroVideoUrl: '/content/clips/island.mp4',
  isOpenVido: 1,
  termDictList: Object.entries(terms).map(([keyword, parseContent]) => ({ keyword, parseContent })),
  matchConfig: { floorTime: 1200, ceilTime: 2400, autoCloseTime: 15, newTime: 60 },
  greetList: [
    '初来此地，不知阁下可愿与我同行一程？',
    '（抬手斟了两杯茶，把其中一杯推到你面前）坐。',
    '你身上有故事的味道，说来听听？',
    '方才远远看见你，总觉得在哪里见过。',
    '（从树上探出半个身子）喂，底下那位，接住我！',
    '夜路不好走，正好我有一盏灯。',
  ],
  qibBg: '',
}

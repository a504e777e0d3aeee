/*
 * Holds the opening that a new user is led through, thirteen steps numbered from 1, and the short
 * play that belongs to it. The play is read once from a text file when the module loads: its head
 * gives title, roles and introduction, and the rest becomes the dialogue. Both share the same
 * scene as background.
 */
import type { OpeningStep, TutorialScript } from '@/api/records/newbie'
import { portrait } from '../seed/catalogue'
import { readLines } from '../seed/scripts'
import play from './plays/missing-cat.txt?raw'

const MASCOT = 0
const USER = 1
const NARRATION = 2
const ROLES = 4
const OPTIONS = 5

const PARADE_NEXT = 1
const SWORDS = 2
const TITLE = 3
const SEARCH = 4

const place = (name: string) => `/content/scripts/${name}.webp`
const scene = place('lighthouse-place')

/**
 * Fills in what a step leaves out: unless told otherwise the mascot speaks, without pictures or
 * options. What is given in `more` comes last and wins.
 */
const step = (text: string, more: Partial<OpeningStep> = {}) => ({
  text,
  isMyPerspective: MASCOT,
  background: '',
  starImage: '',
  imgType: 0,
  optionType: 0,
  options: [],
  isTransferScript: 0 as const,
  ...more,
})

/** How a new user comes to the island. */
export const openingSteps: OpeningStep[] = [
  step('嗨，你终于来啦！<br>这里是云栖屿，岛上住满了<b>故事里的人</b>。'),
  step('我是小萤宝，负责给新来的人提灯。<br>点点我，我们出发！', { starImage: '/static/xiaoyingbao/ai_hello.png' }),
  step('嘘——你听，岛上有人来接你了。', { starImage: '/static/xiaoyingbao/pic_wink.png', imgType: PARADE_NEXT }),
  step('白兔先生、哪吒、林黛玉、赵云……在这座岛上，你可以成为其中任何一个。<br>这就叫<b>“上皮”</b>。', {
    starImage: '/static/xiaoyingbao/pic_fighting.png',
  }),
  step('', {
    optionType: OPTIONS,
    options: [
      { text: '听起来很有意思，带我看看', isEnd: 0 },
      { text: '我很熟了，直接选角色', isEnd: 1 },
    ],
  }),
  step('可是……变成别人以后，我该说什么呢？', { isMyPerspective: USER }),
  step('你一句，我一句，像过招一样，故事就走起来了。<br>这就叫<b>“对戏”</b>。', { imgType: SWORDS }),
  step('说来也巧，灯塔那边刚刚出了一件怪事，正缺一位侦探。<br>要不要来试试？', { imgType: SEARCH }),
  step('', { isMyPerspective: NARRATION, imgType: TITLE, background: scene }),
  step('好戏开场！先想一想，你要做一位怎样的侦探？', { imgType: TITLE, background: scene }),
  step('', { optionType: ROLES, isTransferScript: 1, background: scene }),
  step('破案啦！你看，你已经会对戏了。', { starImage: '/static/xiaoyingbao/pic_thumb_up.png' }),
  step('现在，去选一个你最想成为的角色吧。岛上的人，都等着认识你呢！', {
    starImage: '/static/xiaoyingbao/pic_wink_right.png',
  }),
].map((entry, index) => ({ stepNum: index + 1, ...entry }))

/**
 * The first line of dashes parts the head from the dialogue.
 */
const [head = '', lines = ''] = play.split('\n---\n')
/**
 * The pattern reads the first line of the head: the title in its brackets, the role to play up to
 * the next space, then the roles to choose from. A line of another form makes the module fail
 * while loading, as there is no match to take apart.
 */
const [, scriptName = '', playRole = '', roles = ''] = /^《(.*)》 你=(\S+) (.*)/.exec(head)!
/**
 * A character who appears in the play under an id needs a name here, or the lookup below gives
 * undefined.
 */
const names: Record<string, string> = { 'lamp-keeper': '守灯人', 'cheshire-cat': '柴郡猫' }

/**
 * The second line of the head becomes the introduction, and the first character of each role is
 * cut off to leave its name.
 */
export const openingPlay: TutorialScript = {
  scriptName,
  playRole,
  background: scene,
  characterAvatar: portrait('myself'),
  guideDialogue: head.split('\n')[1]!,
  scriptRoleOptions: roles.split(' ').map(role => ({ roleName: role.slice(1) })),
  dialogueOptions: readLines(lines, place, playRole, character => names[character]!),
}

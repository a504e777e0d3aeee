import { recordId } from '../ids'
import { seededRoleId } from '../seed/role-id'
import assistantPage from './assistant.html?raw'
import placePage from './place.html?raw'
import page from './sample.html?raw'

/** Shows what a web page of the operator can ask the app for. */
const samplePage = page.replace('%ROSE%', recordId('gift rose')).replace('%RECEIVER%', seededRoleId('02/lin-daiyu'))

const place = (title: string, picture: 'house' | 'dream', words: string) =>
  placePage.replace('%TITLE%', title).replaceAll('%PICTURE%', picture).replace('%WORDS%', words)

/** By what their addresses begin with. */
const hostedPages = {
  '/sample': samplePage,
  '/my-ai': assistantPage,
  '/house/': place('小屋', 'house', '灯亮着，猫在看家。<br />坐一会儿吧，茶是热的。'),
  '/mj-chat': place('梦境', 'dream', '梦里的人都睡着了。等他们醒来，故事就会开始。'),
}
const elsewhere = place('云栖屿', 'dream', '这里的活动还没有开始，过些时候再来看看吧。')

/** Stands in for the operator's web pages, by the goal that the app names: links reach it encoded once more. */
export function hostedPage(link: string) {
  const goal = link.replaceAll('%2F', '/')
  return Object.entries(hostedPages).find(([start]) => goal.startsWith(start))?.[1] ?? elsewhere
}

import { recordId } from '../ids'
import { seededRoleId } from '../seed/role-id'
import assistantPage from './assistant.html?raw'
import page from './hosted-page.html?raw'
import housePage from './house.html?raw'

/** Stands in for all other web pages of the operator: shows what such a page can ask the app for. */
const samplePage = page.replace('%ROSE%', recordId('gift rose')).replace('%RECEIVER%', seededRoleId('02/lin-daiyu'))

/** By the goal that the app names. */
export function hostedPage(redirect = '') {
  if (redirect === '/my-ai') return assistantPage
  return redirect.startsWith('/house/') ? housePage : samplePage
}

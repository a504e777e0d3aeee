import { recordId } from '../ids'
import { seededRoleId } from '../seed/role-id'
import page from './hosted-page.html?raw'

/** Stands in for all web pages of the operator: shows what such a page can ask the app for. */
export const hostedPage = page
  .replace('%ROSE%', recordId('gift rose'))
  .replace('%RECEIVER%', seededRoleId('02/lin-daiyu'))

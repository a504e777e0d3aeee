import { scriptApi } from '@/api'
import { pages } from '@/host/pages'

/** For the operators, who want to know what is looked at. */
export const countScriptEvent = (eventKey: 'view_script_list' | 'view_script_detail' | 'click_start_plot') =>
  void scriptApi.saveStoryEvent({ eventKey }).catch(() => {})

export function openScript(id: string) {
  countScriptEvent('view_script_detail')
  return pages.open('pages/kuolie/kuolie-script-detail', { id })
}

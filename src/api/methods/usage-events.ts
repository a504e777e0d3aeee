import { call, type Arguments } from '../module'
import { reportRows } from '../operations/reports'

/** What the back end counts; other events of the pages go nowhere. */
const countedEvents = new Set<unknown>([
  'Beginner_click_1',
  'Beginner_click_2',
  'Beginner_click_3',
  'Beginner_click_4',
  'Beginner_click_5',
  'The_final_click',
  'Newbie_guide_pop-up_show',
  'Go_and_learn_btn_click',
  'Skip_btn_click',
  'Feed_View',
  'Send_message_Chat',
  'Send_Media_Chat',
  'Temp_message_button_click',
  'Send_Gift_Chat',
  'AddFrd',
  'Savescreen_button_click',
  'Expansion_message_button_click',
  'AddRelation',
  'screen_button_click',
  'Exposure_view',
  'Sup',
  'Speaker',
  'Article_show',
  'Sup_cancel',
  'Release',
  'Confirm_Purchase_click',
  'Star_Purchase_click',
])

export async function eventInfo(event?: Arguments<typeof reportRows.eventInfo>) {
  if (countedEvents.has(event?.event)) return call(reportRows.eventInfo, event)
}

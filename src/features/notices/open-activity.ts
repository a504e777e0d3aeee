import { commonApi } from '@/api'
import type { Activity } from '@/api/records/message'
import { openLink } from '@/core/open-link'
import { openOutside } from '@/host/app'

const IN_APP = 0
const OUTSIDE = 2
const TOPIC = /[?&]topic=([^&]+)/

/** Where posts about the activity are gathered; empty for others. */
export const topicOf = ({ linkUrl }: Pick<Activity, 'linkUrl'>) =>
  linkUrl.includes('pages/star/star-publish') ? decodeURIComponent(TOPIC.exec(linkUrl)?.[1] ?? '') : ''

/** Follows an activity's link: into the app, or to a page of the web in the phone's own browser. */
export function openActivity({ openType, linkUrl, eventClick }: Pick<Activity, 'openType' | 'linkUrl' | 'eventClick'>) {
  if (eventClick) commonApi.eventInfo({ event: eventClick }).catch(() => {})
  if (Number(openType) === IN_APP) openLink({ openType: 1, linkUrl })
  if (Number(openType) === OUTSIDE && /^https?:\/\//.test(linkUrl)) openOutside(linkUrl)
}

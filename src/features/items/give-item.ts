import type { GivenItem } from '@/core/queries'
import { pages, type Ways } from '@/host/pages'
import type { Thing } from './item-rules'

const SEVERAL = 2

/** Lets the user choose who gets it: for some cards more than one. */
export const chooseReceiver = (item: Thing, own: Ways = pages) =>
  item.bondType === SEVERAL
    ? own.open('pages/chat/chat-friend-list-choose-multiple', { gift: item as GivenItem })
    : own.open('pages/chat/chat-friend-list', { from: 'gift', gift: item as GivenItem })

import { CustomMessageType as Kind } from '@/base/enums'
import { messageKinds } from '@/messages/kinds'
import { text } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import type { Sending } from '../messaging/back-end'
import { tellersOf } from '../messaging/kinds'
import { reaches, type Card } from './card'
import { apprenticeship } from './cards/apprenticeship'
import { bondOffer, bondRelease, bondStar } from './cards/bonds'
import { appearanceGift, gift } from './cards/gifts'
import { collectionInvite, gameInvite, houseInvite } from './cards/invitations'
import { redPacket } from './cards/red-packets'
import { contactCard, sharedPost } from './cards/shares'
import { tellOnce } from './told-cards'

const cards: { [K in Kind]?: Card<K> } = {
  [Kind.GIFT_MESSAGE]: gift,
  [Kind.APPEARANCE_GIFT_MESSAGE]: appearanceGift,
  [Kind.RED_PACKET]: redPacket,
  [Kind.RED_PACKET_CUSTOM]: redPacket,
  [Kind.POST_MESSAGE]: sharedPost,
  [Kind.RECOMMEND_CONTACT_CARD]: contactCard,
  [Kind.HOUSE_INVITE_VISIT]: houseInvite,
  [Kind.GAME_NSWC_MESSAGE]: gameInvite,
  [Kind.RELATIONSHIP_CARD_APPLY]: bondOffer,
  [Kind.RELATIONSHIP_CARD_CANCEL]: bondRelease,
  [Kind.RELATIONSHIP_CARD_UPGRADE]: bondStar,
  [Kind.APPRENTICE_CARD_APPLY]: apprenticeship,
  [Kind.COLLECTION_INVITE_EDITOR]: collectionInvite,
}

const untold = Object.keys(messageKinds).filter(
  number => tellersOf(Number(number)).isCard && !Object.hasOwn(cards, number),
)
if (untold.length) throw new Error(`server/messages/cards.ts has to tell what messages of the kinds ${untold} carry`)

const rowOf = (kind: number) => cards[kind as Kind] as Card<Kind> | undefined

/** What the service tells of a card; nothing where the sender has made it up, has told it before, or may not send it. */
export function cardOf(database: Database, kind: number, sent: object, sending: Sending): object | undefined {
  const { between, tell, once, state } = rowOf(kind)!
  const { ID, userID, role, receiver, inGroup } = sending
  if (inGroup ? between !== 'anybody' : !reaches[between](database, role, receiver)) return undefined
  try {
    const told = tell(sent, sending, database)
    if (!told) return undefined
    const card = { ...sent, ...told }
    const thing = once?.(card, receiver).map(id => text(id))
    if (thing && !tellOnce(database, thing.join(' '), userID, ID)) return undefined
    return { ...told, ...state?.(card, database) }
  } catch (error) {
    if (error instanceof Refusal) return undefined
    throw error
  }
}

/** What has become of a card since it was sent. */
export const stateOf = (database: Database, kind: number, card: object): object =>
  rowOf(kind)?.state?.(card, database) ?? {}

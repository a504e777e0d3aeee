import { CustomMessageType as Kind, GameStatus, messageTypes } from '@/base/enums'
import type { ChatRow } from '@/messages/chat-row'
import { mine, notice } from './sample-rows'

// Cards in their states, each on the side where it tells most.

let count = 0
/** Of its own offer, so that none follows another. */
const card = (kind: number, extra: object, fields: Partial<ChatRow> = {}) =>
  notice(kind, extra, {
    timType: messageTypes.MSG_CUSTOM,
    toUserRoleId: fields.msgType === 2 ? 'peer' : 'me',
    ...fields,
  })
const id = () => `sample-${++count}`
const long = '一个长得怎么也写不完、怎么也念不完、怎么也放不下的名字'

const packet = (extra: object, fields?: Partial<ChatRow>) =>
  card(Kind.RED_PACKET, { redPacketId: id(), bless: '恭喜发财', ...extra }, fields)
const inGroup = { groupid: '7' }
const forOther = {
  isExclusive: true,
  designatedUserRoleName: '王熙凤',
  designatedUserPid: '10086',
  designatedUserRoleAvatar: '/content/portraits/alice.webp',
}

export const packets = [
  packet({}),
  packet({ bless: '愿你岁岁平安事事如意年年有余' }, mine),
  packet({ isClaimed: true }),
  packet({ isClaimed: true, isExpired: true }, mine),
  packet({}, inGroup),
  packet(forOther, inGroup),
  packet({ ...forOther, isClaimed: true }, { ...inGroup, ...mine }),
]

const bond = (extra: object, fields?: Partial<ChatRow>) => {
  const cardItem = { imageUrl: '/content/bonds/confidants.webp', name: '知己关系' }
  return card(Kind.RELATIONSHIP_CARD_APPLY, { bondApplyId: id(), cardItem, ...extra }, fields)
}
const release = (extra: object, fields?: Partial<ChatRow>) => {
  const cardItem = { bondCardImage: '/content/bonds/stars-apart.webp' }
  return card(Kind.RELATIONSHIP_CARD_CANCEL, { bondApplyId: id(), cardItem, ...extra }, fields)
}
const apprentice = (extra: object, fields?: Partial<ChatRow>) => {
  const cardItem = { imageUrl: '/content/apprentices/study.webp', name: '束脩' }
  return card(Kind.APPRENTICE_CARD_APPLY, { apprenticeApplyId: id(), cardItem, ...extra }, fields)
}
const raised = { bondCardImage: '/content/bonds/sworn.webp', bondCardName: '结义', drillLevel: 3 }

export const relations = [
  bond({}),
  bond({ isWaitingOthers: true }),
  bond({ isAccepted: true }, mine),
  bond({ isRefused: true }, mine),
  bond({ cardItem: { name: long } }),
  release({}),
  release({ isExpired: true }, mine),
  release({ rescissionType: 2 }),
  card(Kind.RELATIONSHIP_CARD_RESTORE, { cardItem: { bondCardImage: '/content/bonds/reunion.webp' } }),
  card(Kind.RELATIONSHIP_CARD_UPGRADE, { cardItem: raised, bondRelationId: id() }, mine),
  apprentice({}),
  apprentice({ isEnded: true }, mine),
]

const present = (giveQuality: string, extra: object, fields?: Partial<ChatRow>) => {
  const giftInfo = { giveQuality, name: '桃花头像框', imageUrl: '/content/frames/peach-blossom.png' }
  const told = { giveItemLogId: id(), giftInfo, blessings: '愿你戴上它时，想起那年春天的桃花林', ...extra }
  return card(Kind.APPEARANCE_GIFT_MESSAGE, told, fields)
}
const collection = (extra: object, fields?: Partial<ChatRow>) => {
  const cardItem = {
    id: id(),
    applyId: id(),
    title: '大观园手记',
    desc: '一人一篇，写到雪落',
    creatorRoleName: '林黛玉',
  }
  return card(Kind.COLLECTION_INVITE_EDITOR, { cardItem, ...extra }, fields)
}
const game = (gameStatus: number, fields?: Partial<ChatRow>) =>
  card(Kind.GAME_NSWC_MESSAGE, { gameGroupId: id(), gameStatus }, fields)

export const invitations = [
  present('purple', {}),
  present('orange', { isClaimed: true }, mine),
  present('', { giftInfo: undefined, blessings: '' }),
  collection({}),
  collection({ isAccepted: true }, mine),
  collection({ cardItem: { title: long, desc: long, name: long } }),
  card(Kind.HOUSE_INVITE_VISIT, {
    userHouseId: id(),
    inviteId: id(),
    houseName: '潇湘馆',
    appearanceImage: '/content/portraits/daji.webp',
  }),
  game(GameStatus.WAIT_ACCEPT),
  game(GameStatus.IN_PROGRESS, mine),
  game(GameStatus.FINISHED),
  card(Kind.RECOMMEND_CONTACT_CARD, {
    userRoleId: 'alice',
    userRoleName: '爱丽丝',
    pid: '520',
    userHeadIcon: '/content/portraits/alice.webp',
  }),
  card(Kind.RECOMMEND_CONTACT_CARD, { groupId: '7', groupName: '海棠诗社', groupIntroduction: long }, mine),
]

import { CurrencyType, ItemType } from '@/base/enums'

/** What roles wear. A frame is a picture, a bubble the name of its skin. */
export const items = [
  { key: 'peach-blossom', type: ItemType.AVATAR_FRAME, name: '桃花流水' },
  { key: 'auspicious-cloud', type: ItemType.AVATAR_FRAME, name: '祥云瑞气' },
  { key: 'night-sky', type: ItemType.AVATAR_FRAME, name: '星月夜' },
  { key: 'bamboo-shade', type: ItemType.AVATAR_FRAME, name: '竹影清风' },
  { key: 'AquaBow', type: ItemType.CHAT_BUBBLE, name: '水色蝴蝶结' },
  { key: 'Official', type: ItemType.CHAT_BUBBLE, name: '云栖之星' },
  { key: 'ONEYEAR_ANNIVERSARY1', type: ItemType.CHAT_BUBBLE, name: '周年庆典' },
]

export const gifts = [
  {
    key: 'rose',
    giftName: '玫瑰',
    descr: '不知道说什么的时候，就送它。',
    currencyType: CurrencyType.QIB,
    currencyValue: 10,
    friendship: 1,
    animationName: 'bouquet',
  },
  {
    key: 'teddy-bear',
    giftName: '抱抱熊',
    descr: '替你抱一抱TA。',
    currencyType: CurrencyType.QIB,
    currencyValue: 66,
    friendship: 7,
    animationName: 'littleBear',
    marqueeStyleType: 5,
  },
  {
    key: 'crystal-ball',
    giftName: '水晶球',
    descr: '里面下着只有你们两个人知道的雪。',
    currencyType: CurrencyType.STAR,
    currencyValue: 188,
    friendship: 40,
    animationName: 'starCrystalBall',
    marqueeStyleType: 3,
  },
]

/*
 * Feeds stored quotes of several message types to quotedContent and compares what comes back.
 * Payloads arrive in the shapes a quote can hold: the encoded form made by writeExtra, the JSON
 * the back end keeps, and a string that cannot be decoded. The rows pass through the real row
 * reader, so they also pin how stored strings are parsed.
 */
import { expect, it } from 'vitest'
import { messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import type { Quote } from './quote'
import { quotedContent, type QuotedContent } from './quote-content'

const { MSG_TEXT, MSG_IMAGE, MSG_CUSTOM } = messageTypes
/**
 * Type and sizeType differ on purpose: type 1 stands last and has sizeType 3, while sizeType 2
 * belongs to '2.jpg'. Expecting '1.jpg' as the picture therefore rules out a choice by position or
 * by sizeType.
 */
const sizes = [0, 2, 1].map((type, index) => ({ type, sizeType: index + 1, imageUrl: `${type}.jpg` }))
const gift = { giftName: '玫瑰', icon: 'rose.png' }

// In the gift row the count lies beside the gift in the extra and ends up inside it.
it.each<[string, Quote, QuotedContent]>([
  ['a text', { timType: MSG_TEXT, payloadText: '早[微笑]' }, { text: '早[微笑]' }],
  [
    'a picture',
    { timType: MSG_IMAGE, payload: writeExtra({ imageInfoArray: sizes }) },
    { text: '', picture: '1.jpg', original: '0.jpg' },
  ],
  [
    'a picture as the back end stores it',
    {
      timType: MSG_IMAGE,
      payload: JSON.stringify([{ MsgContent: { ImageInfoArray: [{ Type: 1, URL: 'a.jpg' }] } }]),
    },
    { text: '', picture: 'a.jpg', original: 'a.jpg' },
  ],
  [
    'an emoji',
    { timType: MSG_CUSTOM, payload: writeExtra({ data: 'customEmoji', description: 'e.gif' }) },
    { text: '', picture: 'e.gif' },
  ],
  ['a die', { timType: MSG_CUSTOM, payload: writeExtra({ data: 'dice', description: '3' }) }, { text: '[骰子]' }],
  [
    'a gift',
    { timType: MSG_TEXT, imMsgZovType: '8', extra: writeExtra({ gift, count: 9 }) },
    { text: '', gift: { ...gift, count: 9 } },
  ],
  ['what is unreadable', { timType: MSG_IMAGE, payload: '%' }, { text: '', picture: '', original: '' }],
])('shows of %s what stands for it', (_, quote, content) => expect(quotedContent(quote)).toEqual(content))

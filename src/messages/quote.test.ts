/*
 * Sends quotes through a round trip: writeQuote encodes a row, inText wraps it as the extra of an
 * answering text, and handleQuoteData reads it back. Further cases cover the older encoding,
 * fields of the wrong type, and input that must yield an empty quote instead of an error.
 */
import { expect, it } from 'vitest'
import { handleQuoteData, writeQuote } from './quote'

/**
 * The text mixes quotation marks, an apostrophe, a percent sign and characters beyond Latin-1,
 * which btoa alone would refuse. Payload and extra are already encoded strings and must come back
 * unchanged.
 */
const row = {
  id: 'C2Cb-1001-1700000000-7',
  fromUserRoleName: '林黛玉',
  payloadText: '"早"，it\'s 100% 好👨‍👩‍👧',
  timType: 'TIMTextElem',
  imMsgZovType: '1',
  payload: '%7B%7D',
  extra: '%7B%22gift%22%3A1%7D',
}
const inText = (chatReferenceObj: string) => JSON.stringify({ type: 'chatReferenceObj', chatReferenceObj })
const { payload, extra, ...always } = row

it.each([
  ['a text', {}, {}],
  ['a picture', { timType: 'TIMImageElem' }, { payload }],
  ['an emoji', { timType: 'TIMCustomElem', imMsgZovType: '20' }, { payload }],
  ['a gift', { imMsgZovType: '8' }, { extra }],
])('takes along of %s what its quote shows', (_, fields, carried) => {
  // toEqual treats undefined as absent, so a payload or extra that was carried needlessly would
  // fail here.
  expect(handleQuoteData(inText(writeQuote({ ...row, ...fields })))).toEqual({ ...always, ...fields, ...carried })
})

it('reads the quotes of older apps', () => {
  const old = { id: '1', fromUserRoleName: '宝玉', payloadText: "itoneQuets, it\\'s", timType: 'TIMTextElem' }
  // The percent signs make atob throw, which is what leads to the older reading.
  const { payloadText } = handleQuoteData(inText(encodeURIComponent(JSON.stringify(old))))
  expect(payloadText).toBe("it's, it's")
})

it('reads texts as texts, whatever a sender put there', () => {
  const odd = { id: '1', fromUserRoleName: 7, payloadText: ['早'] } as never
  expect(handleQuoteData(inText(writeQuote(odd)))).toMatchObject({ fromUserRoleName: '7', payloadText: '早' })
})

// writeQuote({}) gives '' for want of an id, and '%E0%' fails both as base64 and as URI encoding.
it.each([undefined, '', 'broken', { type: 'gift', chatReferenceObj: 'e30=' }, inText(writeQuote({})), inText('%E0%')])(
  'finds no quote in %j',
  extra => expect(handleQuoteData(extra)).toEqual({}),
)

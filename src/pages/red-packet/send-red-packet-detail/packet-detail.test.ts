import { expect, it } from 'vitest'
import { groupDetail, singleDetail } from './packet-detail'

const single = { userRoleId: 'giver', receiveUserRoleId: 'friend', totalAmount: 30, receiveNum: 0, status: 1 }
const shared = { userRoleId: 'giver', totalAmount: 100, totalNum: 5, receiveNum: 2, receiveAmount: 30, status: 1 }
const receiveDetailList = [
  { userRoleId: 'a', redAmount: 10 },
  { userRoleId: 'b', redAmount: 20 },
]
const claimed = { receiveNum: 1, status: 2 }

it.each<[string, object, string, string, number | undefined, string | undefined]>([
  ['friend', {}, 'open', '已领取0/1个，共30星钻', undefined, undefined],
  ['friend', claimed, 'claimed', '已领取1/1个，共30星钻', 30, undefined],
  ['giver', claimed, 'claimed', '已领取1/1个，共30星钻', undefined, '对方已领取'],
  ['giver', { status: 2 }, 'returned', '已领取0/1个，30星钻已原路退回', undefined, '红包已过期~'],
])('tells the %s of a packet %o that is %s', (viewer, changes, _, told, gained, result) => {
  const detail = singleDetail({ ...single, ...changes } as never, viewer)
  expect([detail.claimed, detail.gained, detail.result]).toEqual([told, gained, result])
  expect(detail.claims.map(({ currentUserRole }) => currentUserRole)).toEqual(
    changes === claimed ? [viewer === 'friend'] : [],
  )
})

it.each<[string, object, string, number | undefined, string | undefined]>([
  ['c', {}, '已领取2/5个，共30/100星钻', undefined, undefined],
  ['b', {}, '已领取2/5个，共30/100星钻', 20, undefined],
  ['c', { status: 2 }, '已领取2/5个，70星钻已原路退回', undefined, '红包已过期~'],
  ['c', { totalNum: 2, totalAmount: 30, status: 2 }, '已领取2/2个，共30/30星钻', undefined, '红包已经领完了~'],
])('tells role %s of a shared packet %o', (viewer, changes, told, gained, result) => {
  const detail = groupDetail({ ...shared, receiveDetailList, ...changes } as never, viewer)
  expect([detail.claimed, detail.gained, detail.result]).toEqual([told, gained, result])
})

import { expect, it } from 'vitest'
import { getCollectionDisplayCover } from './collection-covers'

it.each([
  [{ coverImage: 'a.png', imageAuditStatus: 1, defaultImgIndex: 3 }, false, '/static/my/heji/heji_cover_3.png'],
  [{ coverImage: 'a.png', imageAuditStatus: 1 }, true, 'a.png'],
  [{ coverImage: 'a.png', imageAuditStatus: '3', defaultImgIndex: 9 }, true, '/static/my/heji/heji_cover_0.png'],
  [{ coverImg: 'b.png' }, false, 'b.png'],
  [{}, true, '/static/my/heji/heji_cover_0.png'],
])('shows of %j to the owner: %s', (collection, isOwner, cover) =>
  expect(getCollectionDisplayCover(collection, isOwner)).toBe(cover),
)

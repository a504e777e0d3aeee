import { ROLE_CREATE_TYPE } from '@/base/enums'

/** 9999, 1w, 1.23w */
export function formatUserCount(count?: number | string | null) {
  const players = Number(count) || 0
  return players < 10_000 ? String(players) : `${Number((players / 10_000).toFixed(2))}w`
}

/** The object store makes the smaller picture by itself. */
export const appendThumbnail = (address?: string | null, size = '96x') =>
  address && !address.includes('?') ? `${address}?imageMogr2/thumbnail/${size}` : (address ?? '')

/** How lists mark what is no character of a published work. */
export const roleTypeTag = (type: number) =>
  ({ [ROLE_CREATE_TYPE.ORIGINAL]: '原创', [ROLE_CREATE_TYPE.DERIVATIVE]: 'IP衍生' })[type] ?? ''

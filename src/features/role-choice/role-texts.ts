import { ROLE_CREATE_TYPE } from '@/base/enums'
import { pictureIn, type PictureVersion } from '@/base/picture-address'

/** 9999, 1w, 1.23w */
export function formatUserCount(count?: number | string | null) {
  const players = Number(count) || 0
  return players < 10_000 ? String(players) : `${Number((players / 10_000).toFixed(2))}w`
}

/** An address that asks for a version itself stays as it is. */
export const appendThumbnail = (address?: string | null, version: PictureVersion = 'thumbnail/96x') =>
  address && !address.includes('?') ? pictureIn(version, address) : (address ?? '')

/** How lists mark what is no character of a published work. */
export const roleTypeTag = (type: number) =>
  ({ [ROLE_CREATE_TYPE.ORIGINAL]: '原创', [ROLE_CREATE_TYPE.DERIVATIVE]: 'IP衍生' })[type] ?? ''

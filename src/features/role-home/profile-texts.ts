import type { ProfileLayout } from './themes'

interface ProfileTexts {
  /** Before the number that tells the how-manieth player of the character this is. */
  number: string
  noSignature: string
  starlight: string
  hasFansBadge: boolean
  /** The viewer's own name for the role stands behind the real one. */
  hasRemark: boolean
}

const usual: ProfileTexts = {
  number: 'No.',
  noSignature: 'TA还没有签名...',
  starlight: '星光',
  hasFansBadge: true,
  hasRemark: false,
}

export const profileTexts: Record<ProfileLayout, ProfileTexts> = {
  default: { ...usual, number: 'No:', noSignature: 'TA木有签名...', starlight: '星光值', hasRemark: true },
  'glass-card': { ...usual, number: 'No:', starlight: '星光值', hasFansBadge: false },
  'avatar-overlap': { ...usual, noSignature: 'TA木有签名...', hasRemark: true },
  'bottom-sheet': usual,
  'avatar-right': { ...usual, hasRemark: true },
  'avatar-center': usual,
}

import type { Banner } from '@/api/records/account'

/** What the operators point at. */
const onPlanetHome = [
  { id: 'planets', linkUrl: 'pages/star/star-switch' },
  { id: 'performance', linkUrl: 'pages/star/star-home?tab=performance' },
  { id: 'partners', linkUrl: 'pages/kuolie/kuolie-search' },
]

export const banners: Banner[] = onPlanetHome.map(({ id, linkUrl }) => ({
  id,
  linkUrl,
  openType: 1,
  position: 'yzIndex',
  bizType: 0,
  imgUrl: `/content/banners/${id}.webp`,
  thumbnailUrl: `/content/banners/${id}.webp`,
  startTime: '',
  endTime: '',
  remindText: '',
}))

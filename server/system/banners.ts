/*
 * Turns a table of page links, grouped by the place that shows them, into the flat list of banner
 * records.
 */
import type { Banner } from '@/api/records/account'

/** What the operators point at, by the place where it shows. */
const links = {
  yzIndex: {
    planets: 'pages/star/star-switch',
    performance: 'pages/star/star-home?tab=performance',
    partners: 'pages/kuolie/kuolie-search',
  },
  explore: {
    stories: 'pages/kuolie/kuolie-script-list',
    guardians: 'pages/kuolie/kuolie-rankingList?tabIndex=2',
  },
}

/**
 * The inner key is both id and picture name: stories gets /content/banners/stories.webp, so a
 * renamed key needs a renamed picture.
 */
export const banners: Banner[] = Object.entries(links).flatMap(([position, ofPlace]) =>
  Object.entries(ofPlace).map(([id, linkUrl]) => ({
    id,
    linkUrl,
    openType: 1,
    position,
    bizType: 0,
    imgUrl: `/content/banners/${id}.webp`,
    thumbnailUrl: `/content/banners/${id}.webp`,
    startTime: '',
    endTime: '',
    remindText: '',
  })),
)

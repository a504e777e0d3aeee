import dayjs from 'dayjs'
import { ref } from 'vue'
import type { BondTitle } from '@/api/records/bond'
import { serviceTime } from '@/base/service-clock'
import { qualityRank } from '../bond'

/** What a bond card draws: an entry of the bag, a card of the album or a bond, with the roles of both sides. */
export interface BondCardItem {
  itemId?: string
  name?: string
  imageUrl?: string
  bondCardImage?: string
  /** Its picture moves, if it is one of `movingFaces`. */
  motionGroup?: string
  bondQuality?: string | number
  /** How many of its stars are lit. */
  initDrillLevel?: string | number
  drillLevel?: string | number
  /** 2: it is for a group. */
  bondType?: number
  /** As the service writes a day: "2026年1月31日". */
  bondTime?: string

  /** The titles of two roles, and the left and upper edge of their places, in percent of the card. */
  desc1?: string
  desc2?: string
  titlePositionX1?: number
  titlePositionY1?: number
  titlePositionX2?: number
  titlePositionY2?: number
  /** Those of a group. */
  bondTitleConfigs?: BondTitle[]

  /** Who applies for the bond. */
  userRoleId?: string
  roleName?: string
  roleHeadIcon?: string
  pid?: string
  /** The other of two roles. */
  receiveUserRoleId?: string
  receiveRoleName?: string
  receiveRoleHeadIcon?: string
  receivePid?: string
}

/** A role on the card of a group. */
export interface CardMember {
  /** From 1: the title it stands under. */
  positionType: number
  userRoleId: string
  roleName?: string
  roleHeadIcon?: string
  pid?: string
  userId?: string
  /** It has agreed to the bond. */
  isAccepted?: boolean
}

/** Where a role stands on the card, and as what. */
export interface Place {
  positionType: number
  desc: string
  x: number
  y: number
}

/** Half the head of a role, in percent of the card: places are told by its upper left corner. */
export const HALF_HEAD = { x: 7.7, y: 5.8 }

/** For cards that don't say where their roles stand. */
const usualPlaces = {
  two: [
    [20, 20],
    [60, 60],
  ],
  group: [
    [20, 30],
    [50, 30],
    [20, 60],
    [50, 60],
  ],
} as const

export function placesOfTwo(card: BondCardItem): [Place, Place] {
  const [[x1, y1], [x2, y2]] = usualPlaces.two
  return [
    { positionType: 1, desc: card.desc1 ?? '', x: card.titlePositionX1 ?? x1, y: card.titlePositionY1 ?? y1 },
    { positionType: 2, desc: card.desc2 ?? '', x: card.titlePositionX2 ?? x2, y: card.titlePositionY2 ?? y2 },
  ]
}

export function placesOfGroup({ bondTitleConfigs }: BondCardItem): Place[] {
  const titles: Partial<BondTitle>[] = bondTitleConfigs?.length ? bondTitleConfigs : usualPlaces.group.map(() => ({}))
  return titles.map(({ desc, titlePositionX, titlePositionY }, index) => {
    const [x, y] = usualPlaces.group[index % usualPlaces.group.length]!
    return {
      positionType: index + 1,
      desc: desc || `头衔${index + 1}`,
      x: titlePositionX ?? x,
      y: titlePositionY ?? y,
    }
  })
}

/** How many stars the card has room for, and how many are lit. */
export function starsOf({ bondQuality, initDrillLevel, drillLevel }: BondCardItem) {
  const room = qualityRank(bondQuality)
  return { room, lit: Math.min(room, Number(initDrillLevel) || Number(drillLevel) || 0) }
}

/** The day of a bond as its card shows it, that of today for one yet to come. */
export function dayOf(time?: string) {
  if (!time) return dayjs(serviceTime() * 1000).format('YYYY.MM.DD')
  const [, year, month, day] = /^(\d{4})\D+(\d{1,2})\D+(\d{1,2})/.exec(time) ?? []
  return year ? [year, month!.padStart(2, '0'), day!.padStart(2, '0')].join('.') : time
}

/** The declaration while it is written: whatever card is turned over shows the same. Its page empties it. */
export const bondDeclarationDraft = ref('')

import type { BondMember, BondRelation } from '@/api/records/bond'
import { bondQualities, mostStars } from '@/base/bond-value'
import { sameId } from '@/base/ids'
import { shortened } from '@/base/values'

/** Some operations number them, from 1 on. */
type Quality = string | number | null | undefined
const nameOf = (quality: Quality) => bondQualities[Number(quality) - 1] ?? String(quality ?? '')

/** The badge of a card's quality, which is a letter or, from 1 on, its number; none for anything else. */
export function qualityBadge(quality: Quality) {
  const name = nameOf(quality)
  return bondQualities.includes(name) ? `/static/relationship/${name}.png` : ''
}

/** From 1 to 6: so many stars a card of that quality may have. */
export const qualityRank = (quality: Quality) => mostStars(nameOf(quality))

const LONGEST_NAME = 4
/** Where there is room for few characters only. */
export const shortName = (name = '') => shortened([...name], LONGEST_NAME)

const GROUP = 2
export const isGroupBond = ({ bondType }: { bondType?: number }) => bondType === GROUP

const RELEASED = 2
export const isReleased = ({ status }: { status?: number }) => status === RELEASED

/** One end of a bond: the role, and what it is to the other. */
export interface BondSide {
  desc: string
  userRoleId: string
  roleHeadIcon: string
  roleName: string
  pid: string
}

/** The two roles of a bond, as they stand beside each other. */
export function sidesOf(bond: Partial<BondRelation>): [left: BondSide, right: BondSide] {
  const own = {
    userRoleId: bond.userRoleId ?? '',
    roleHeadIcon: bond.roleHeadIcon ?? '',
    roleName: bond.roleName ?? '',
    pid: bond.pid ?? '',
  }
  const other = {
    userRoleId: bond.receiveUserRoleId ?? '',
    roleHeadIcon: bond.receiveRoleHeadIcon ?? '',
    roleName: bond.receiveRoleName ?? '',
    pid: bond.receivePid ?? '',
  }
  const [left, right] = bond.positionType === 1 ? [own, other] : [other, own]
  return [
    { desc: bond.desc1 ?? '', ...left },
    { desc: bond.desc2 ?? '', ...right },
  ]
}

/** The roles of a bond among several, each with its title. */
export const membersOf = ({ groupMembers = [], bondTitleConfigs = [] }: Partial<BondRelation>): BondSide[] =>
  groupMembers.map(({ positionType, userRoleId, roleHeadIcon, roleName, pid }: BondMember) => ({
    userRoleId,
    roleHeadIcon,
    roleName,
    pid,
    desc: bondTitleConfigs[positionType - 1]?.desc || '头衔名称',
  }))

/** Any of the account's roles may be in it. */
export const isOwnBond = (
  { userId: one, receiveUserId: other, groupMembers = [] }: Partial<BondRelation>,
  userId: string,
) => [one, other, ...groupMembers.map(member => member.userId)].some(id => sameId(id, userId))

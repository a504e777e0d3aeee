import type { RoleFace, UserRole } from '@/api/records/role'
import type { ApplicationQuery } from './queries'
import { pages, type Ways } from '@/host/pages'

type Asking = Pick<UserRole, 'id' | 'roleName' | 'pid' | 'roleHeadIcon'>
export type Asked = RoleFace & { userId: string }

interface Options {
  /** Without one the user chooses from the bag. */
  card?: ApplicationQuery['carditem']
  own?: Ways
}

const queryOf = (from: Asking, to: Asked, carditem: Options['card']): ApplicationQuery => ({
  carditem,
  fromroleid: from.id,
  fromrolename: from.roleName,
  frompid: from.pid,
  fromroleicon: from.roleHeadIcon,
  toroleid: to.userRoleId,
  torolename: to.roleName,
  topid: to.pid,
  toroleicon: to.roleHeadIcon,
  touserid: to.userId,
})

/** Leads a role to where it asks friends for a bond, in the order of their places. */
export const openBondApplication = (
  from: Asking,
  selectedFriends: [Asked, ...Asked[]],
  { card, own = pages }: Options = {},
) => own.open('pages/relationship/relationship-apply', { ...queryOf(from, selectedFriends[0], card), selectedFriends })

/** Leads a role to where it asks another one to be its master. */
export const openMasterApplication = (
  from: Asking,
  master: Asked,
  { card, own = pages, source }: Options & { source?: 1 | 2 } = {},
) => own.open('pages/apprentice/apprentice-apply', { ...queryOf(from, master, card), source })

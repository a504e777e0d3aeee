/*
 * Answers the app's requests about masters and disciples: homes, the list of a master's disciples,
 * a single bond, and the lists of guards, gifts and values. Ids and page numbers come in raw and
 * pass through the readers of `arguments`, while the viewer comes from the call itself. What an
 * ended bond still shows depends on who is looking.
 */
import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import { DAY } from '@/base/durations'
import { pageOf, text, whole } from '../arguments'
import { dateText } from '../date-text'
import { answer, Refusal } from '../handler'
import { ranking } from '../rankings/ranking'
import { userRoleRow, userRolesById } from '../roles/user-roles'
import {
  discipleInfo,
  disciplesOf,
  keptUntil,
  masterInfo,
  OVER,
  pictureOf,
  type Apprenticeship,
} from './apprenticeships'
import { gainsOf } from './gains'
import { household, options } from './households'
import { countDisciples, masterOf } from './rules'
import { masterDescription, masterDiscipleDescription } from './texts'

/** The board of masters among the rankings. */
const MASTERS = 8

const ACTIVE = 1
const LEAVING = 2

export const households = answer(apprenticeshipRows, {
  /** `queryType` 1: the role's own master with the fellow apprentices; 2: the role as master. */
  queryHomepageApprenticeListInfo({ userRoleId, queryType }, { database }) {
    // Without a master `masterOf` gives undefined, which `household` takes as ''. When no role is
    // found its null becomes `{}`, so the app gets a record either way.
    const id = text(userRoleId)
    return household(database, whole(queryType) === 1 ? masterOf(database, id) : id) ?? {}
  },

  // The viewer is the first of the call's roles. With none, `options` answers zeros without a
  // query.
  queryHomepageApprenticeFields: ({ userRoleId }, { database, roleIds: [viewer] }) =>
    options(database, viewer, text(userRoleId)),

  /** `masterDiscipleText` asks at the same address. */
  queryApprenticeDescriptions: () => ({ masterDescription, masterDiscipleDescription }),
})

export const witnesses = answer(apprenticeshipRows, {
  /** Also of a master who has been put away: only here its disciples find the way out. */
  queryMasterWitness({ masterUserRoleId }, { database }) {
    // Looks the role up directly and not through a bond, and refuses when there is none. The
    // number of disciples counts bonds that have not ended, even though `masterWitnessList` may
    // also show ended ones.
    const master = userRoleRow(database, text(masterUserRoleId))
    if (!master) throw new Refusal('该角色不存在')
    return { ...masterInfo(database, master), totalDiscipleNum: countDisciples(database, master.id) }
  },

  /** Who has left is there for the master and for that disciple alone. */
  masterWitnessList({ masterUserRoleId, ...args }, { database, roleIds: [viewer = ''] }) {
    const masterId = text(masterUserRoleId)
    // Filtered before paging, so the totals too count only what this viewer may see. With three
    // active disciples and one who has left, the master gets a total of 4 and a stranger 3.
    const shown = disciplesOf(database, masterId).filter(
      ({ apprenticeship: { endedAt, discipleId } }) => !endedAt || [masterId, discipleId].includes(viewer),
    )
    const page = pageOf(shown, args)
    return {
      ...page,
      dataList: page.dataList.map(({ disciple, apprenticeship }) => ({
        ...disciple,
        masterDiscipleId: apprenticeship.id,
        becomeMasterTime: dateText(apprenticeship.createdAt),
        bondGiftImage: pictureOf(database, apprenticeship),
        status: apprenticeship.endedAt ? LEAVING : ACTIVE,
        dissolveEndTime: apprenticeship.endedAt ? dateText(keptUntil(apprenticeship)) : '',
        dissolveType: apprenticeship.endedBy ?? 0,
      })),
    }
  },

  /** For its two roles alone. */
  masterRelation({ masterDiscipleRelationId }, { database, roleId, checked }) {
    checked(masterDiscipleRelationId)
    // The caller's role must be on one side of the bond. An unknown id, a bond of others and an
    // ended one therefore all meet the same refusal, which tells a stranger nothing about which it
    // was.
    const apprenticeship = database.one<Apprenticeship>(
      'select * from apprenticeships where id = ? and ? in (masterId, discipleId) and endedAt is null',
      ...[text(masterDiscipleRelationId), roleId],
    )
    if (!apprenticeship) throw new Refusal(OVER)
    const { masterId, discipleId, guardValue, createdAt } = apprenticeship
    // The day of the bond counts as day 1 below: 36 hours after `createdAt` is 1 + floor(1.5) = 2
    // days.
    const master = masterInfo(database, userRoleRow(database, masterId)!)
    return {
      masterInfo: master,
      discipleInfo: discipleInfo(userRoleRow(database, discipleId)!),
      masterValue: master.masterValue,
      guardValue,
      becomeMasterTime: dateText(createdAt),
      companionDays: 1 + Math.floor((Date.now() - createdAt) / DAY),
    }
  },
})

/** What a master is worth, and who has made it so. */
export const worth = answer(apprenticeshipRows, {
  masterDiscipleGuardList({ masterUserRoleId, ...args }, { database }) {
    const guards = disciplesOf(database, text(masterUserRoleId)).filter(({ apprenticeship }) => !apprenticeship.endedAt)
    // `map` has made a new array, so sorting in place leaves the list from `disciplesOf` as it
    // was. The highest `guardValue` comes first, and equal ones keep their order. Sorting has to
    // precede `pageOf`, or each page would be ranked by itself.
    const ranked = guards.map(({ disciple }) => disciple).sort((one, other) => other.guardValue - one.guardValue)
    return pageOf(ranked, args)
  },

  masterDiscipleGiftList({ masterUserRoleId, ...args }, { database }) {
    const { dataList, ...page } = gainsOf(database, masterUserRoleId, args)
    // Fetches the senders of the listed gifts in one call instead of one for each gift; the map is
    // then read by `giverId`.
    const senders = userRolesById(
      database,
      dataList.map(({ giverId }) => giverId),
    )
    return {
      ...page,
      dataList: dataList.map(({ giverId, giftImage, giftName, giftCount, createdAt }) => {
        // Relies on a role being found for each giver: a missing one would make this destructuring
        // throw and fail the whole list.
        const { name, roleHeadIcon, pid } = senders.get(giverId)!
        return {
          senderUserRoleId: giverId,
          senderRoleName: name,
          senderRoleHeadIcon: roleHeadIcon,
          senderPid: pid,
          giftImage,
          giftName,
          giftNum: giftCount,
          giftTime: dateText(createdAt),
        }
      }),
    }
  },

  masterValueList({ masterUserRoleId, ...args }, { database }) {
    // The same gains as in the gift list, here with what each added to the master's value and
    // without the sender, so no roles are looked up.
    const { dataList, ...page } = gainsOf(database, masterUserRoleId, args)
    return {
      ...page,
      dataList: dataList.map(({ giftName, giftCount, createdAt, worth }) => ({
        giftName,
        giftNum: giftCount,
        receiveTime: dateText(createdAt),
        masterValueChange: worth,
      })),
    }
  },

  // A `rankTime` that is missing or no number becomes 3; other numbers reach `ranking` without
  // their fraction but otherwise unchecked.
  masterRankList: (args, { database }) => pageOf(ranking(database, MASTERS, whole(args.rankTime, 3)), args),
})

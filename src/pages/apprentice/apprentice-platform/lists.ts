import { kuolieApi, userApi } from '@/api'
import type { ApprenticeDeclaration } from '@/api/records/apprenticeship'
import type { Declaration, GroupDeclaration } from '@/api/records/explore'
import type { ReportQuery } from '@/core/queries'

/** Those who look for partners, and masters and pupils who look for each other. */
export type Area = 'kuolie' | 'apprentice'

export interface Entries {
  kuolie: Declaration
  group: GroupDeclaration
  /** Of masters, for who wants to become a disciple; `disciple` the other way round. */
  master: ApprenticeDeclaration
  disciple: ApprenticeDeclaration
}
export type ListKey = keyof Entries

/** As the back end numbers them: a role seeks a master, or takes disciples. */
export const SEEKS_MASTER = 1
export const TAKES_DISCIPLES = 2
export type ApprenticeType = typeof SEEKS_MASTER | typeof TAKES_DISCIPLES

interface List {
  area: Area
  title: string
  hint?: string
  /** What stands in it. */
  entry: string
  emptyText: string
  /** Counts what is new there. */
  counter: 'expandDeclarationUnread' | 'groupDeclarationUnread' | 'wantApprenticeUnread' | 'wantMasterUnread'
  reportedAs: ReportQuery['type']
  remove(of: { declarationId: string }): Promise<unknown>
}

export const lists: Record<ListKey, List> = {
  kuolie: {
    area: 'kuolie',
    title: '扩列区',
    entry: '扩列宣言',
    emptyText: '暂无扩列宣言',
    counter: 'expandDeclarationUnread',
    reportedAs: 'expandDeclaration',
    remove: kuolieApi.deleteDeclaration,
  },
  group: {
    area: 'kuolie',
    title: '宣群区',
    entry: '群招募宣言',
    emptyText: '暂无群招募宣言',
    counter: 'groupDeclarationUnread',
    reportedAs: 'groupDeclaration',
    remove: kuolieApi.deleteGroupDeclaration,
  },
  master: {
    area: 'apprentice',
    title: '我要拜师',
    hint: '发现愿意认真带徒的名师',
    entry: '收徒宣言',
    emptyText: '暂无符合条件的宣言',
    counter: 'wantApprenticeUnread',
    reportedAs: 'discipleDeclaration',
    remove: userApi.deleteApprenticeDeclaration,
  },
  disciple: {
    area: 'apprentice',
    title: '我要收徒',
    hint: '寻找值得悉心培养的徒弟',
    entry: '拜师宣言',
    emptyText: '暂无符合条件的宣言',
    counter: 'wantMasterUnread',
    reportedAs: 'masterDeclaration',
    remove: userApi.deleteApprenticeDeclaration,
  },
}

export const keysOf = (area: Area) => (Object.keys(lists) as ListKey[]).filter(key => lists[key].area === area)

import { badgeApi } from '@/api'
import type { Badge } from '@/api/records/badge'
import { BadgeCategory } from '@/base/enums'
import type { Shelf } from '@/components/list/use-shelves'

export const ALL_BADGES = String(BadgeCategory.ALL)

/** "2024-05-01 10:00:00" as it is read: 2024/05/01. */
export const dayOf = (time = '') => time.split(' ')[0]!.replaceAll('-', '/')

export const badgeId = ({ badgeId }: Badge) => badgeId

export const loadBadgeCategories = async (): Promise<Shelf<string>[]> =>
  (await badgeApi.getBadgeTypeList()).data.dataList.map(({ type, typeName, hasNew }) => ({
    type: String(type),
    title: typeName,
    hasNew: Boolean(hasNew),
  }))

const emptyTexts: Record<string, string> = {
  [BadgeCategory.ALL]: '啊噢，还没有获得徽章噢~\n多去交流交流吧!',
  [BadgeCategory.SOCIAL]: '啊噢，还没有找到社交徽章噢~\n多去交流交流吧!',
  [BadgeCategory.INTERACTION]: '啊噢，还没有找到互动徽章噢~\n多去交流交流吧!',
  [BadgeCategory.CREATION]: '啊噢，还没有找到创作徽章噢~\n多去创作创作吧!',
  [BadgeCategory.EASTER_EGG]: '啊噢，还没有找到彩蛋徽章噢~\n多去交流交流，看TA们知不知道呢?',
}
export const emptyTextOf = (category: string) => emptyTexts[category] ?? emptyTexts[ALL_BADGES]!

import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'

const marks = useUserMarks()

/** The guides of the operators' list, and the marks by which pages know that they owe them. */
const owed: Record<string, (isOwed: boolean) => void> = {
  新手进入引导: marks.setUserStartGuideMark,
  星球引导: marks.setUserStarGuideMark,
  星球切换引导: marks.setUserStarGuideMark,
  帖子引导: marks.setUserEditGuideMark,
  消息引导: marks.setUserInfoGuideMark,
  探索引导: marks.setSearchGuideMark,
  输入引导: marks.setDownGuideMark,
}

/** The way in has ended: from here on the pages show somebody new about, each in its turn. */
export async function oweGuides() {
  marks.setUserTaskBeginnerMark(true)
  marks.setNewbieFinishMark()
  const guides = await useUserStore()
    .loadUserInstructInfo()
    .catch(() => []) // then nobody is shown about
  for (const { type, isDelete } of guides) if (!Number(isDelete)) owed[type.trim()]?.(true)
}

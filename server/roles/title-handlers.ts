import { titleRows } from '@/api/operations/titles'
import { flag, text } from '../arguments'
import { answer } from '../handler'
import { wornTitle } from './user-roles'

export const titles = answer(titleRows, {
  getTitleDetail({ userRoleId }, { database }) {
    const { titleId, titleName, titleImage } = wornTitle(database, text(userRoleId))
    return {
      currentTitleId: titleId,
      currentTitleName: titleName,
      currentTitleImage: titleImage,
      titleStatus: flag(Boolean(titleId)),
    }
  },
})

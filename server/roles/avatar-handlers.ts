import { avatarRows } from '@/api/operations/avatars'
import { pageOf, text } from '../arguments'
import { answer } from '../handler'

export const avatars = answer(avatarRows, {
  selectListByRoleId: (args, { database }) =>
    pageOf(
      database.all<{ id: string; headIconUrl: string }>(
        'select id, headIconUrl from roleAvatars where roleId = ? order by position',
        text(args.roleId),
      ),
      args,
    ),
})

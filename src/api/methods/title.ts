import { call, type Arguments } from '../module'
import { titleRows } from '../operations/titles'

/** Taking the title off goes without an id. */
export const bindTitle = ({ titleId, ...args }: Arguments<typeof titleRows.bindTitle>) =>
  call(titleRows.bindTitle, { ...args, titleId: titleId || undefined })

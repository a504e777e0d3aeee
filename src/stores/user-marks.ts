import { paddedDay } from '@/base/dates'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { useUserStore } from './user'

/** A value that each account keeps on this device, over sign-outs too. */
const mark = <Value>(name: string, missing: Value) => {
  const key = () => ownKey`${useUserStore().user.id}_${name}`
  return {
    get: (): Value => storage.get(key()) || missing,
    set: (value: Value) => storage.set(key(), value),
  }
}

const flag = (name: string) => mark(name, false)
const guide = (name: string) => flag(`${name}Guide`)

const guides = {
  start: guide('start'),
  star: guide('star'),
  edit: guide('edit'),
  info: guide('info'),
  search: guide('search'),
  down: guide('down'),
  switchRole: guide('switchRole'),
}
const beginner = flag('beginner')
const newUserComplete = flag('isCompleteNewUser')
const newUserComplete2 = flag('isCompleteNewUser2')
const pendingSimpleMatch = flag('pendingSimpleMatch')
const roleChange = flag('RoleChange')
const newUserNextRoute = flag('markNewUserNextRoute')
const newbieFinish = mark('newbieFinishDate', '')
const privateMessage = mark<string[]>('private_message', [])

const marks = {
  setUserStartGuideMark: guides.start.set,
  getUserStartGuideMark: guides.start.get,
  setUserStarGuideMark: guides.star.set,
  getUserStarGuideMark: guides.star.get,
  setUserEditGuideMark: guides.edit.set,
  getUserEditGuideMark: guides.edit.get,
  setUserInfoGuideMark: guides.info.set,
  getUserInfoGuideMark: guides.info.get,
  setSearchGuideMark: guides.search.set,
  getSearchGuideMark: guides.search.get,
  setDownGuideMark: guides.down.set,
  getDownGuideMark: guides.down.get,
  setSwitchRoleGuideMark: guides.switchRole.set,
  getSwitchRoleGuideMark: guides.switchRole.get,
  resetAllGuideMarks: () => Object.values(guides).forEach(guide => guide.set(false)),

  /** A welcome waits on the planet home. */
  setUserTaskBeginnerMark: beginner.set,
  getUserTaskBeginnerMark: beginner.get,
  setNewUserCompleteMark: newUserComplete.set,
  getNewUserCompleteMark: newUserComplete.get,
  setNewUserCompleteMark2: newUserComplete2.set,
  getNewUserCompleteMark2: newUserComplete2.get,
  setPendingSimpleMatchMark: pendingSimpleMatch.set,
  getPendingSimpleMatchMark: pendingSimpleMatch.get,
  setRoleChangeMark: roleChange.set,
  getRoleChangeMark: roleChange.get,
  setNewUserNextRouteMark: newUserNextRoute.set,
  getNewUserNextRouteMark: newUserNextRoute.get,

  setNewbieFinishMark: () => newbieFinish.set(paddedDay()),
  getNewbieFinishMark: newbieFinish.get,

  /** The interaction notices already thanked for by a private message. */
  setPrivateMessageMark: privateMessage.set,
  getPrivateMessageMark: privateMessage.get,
  pushPrivateMessageMark(id: string) {
    const ids = [...privateMessage.get(), id]
    privateMessage.set(ids)
    return ids
  },
  resetPrivateMessageMark() {
    privateMessage.set([])
    return [] as string[]
  },
}

/** Which guides and steps of the newbie flow the signed-in account still owes. */
export const useUserMarks = () => marks

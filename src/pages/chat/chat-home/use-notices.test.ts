import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { chatApi, commonApi } from '@/api'
import { ReadMarkerType } from '@/base/enums'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { useNotices } from './use-notices'

const account = {
  accountId: '7',
  accountName: '小萤宝',
  publishTime: '2026-03-01 08:00:00',
  unreadCount: 3,
  pinStatus: 2,
}
const groupNotice = { notifiType: 12, notifiStatus: 2, groupName: '诗社', time: '2026-03-02 08:00:00' }
const reply = (data: unknown) => ({ code: 200, message: '', data }) as any

const summary = vi.spyOn(commonApi, 'getUnreadSummary')
const accounts = vi.spyOn(chatApi, 'queryOfficialAccountList')
const setPin = vi.spyOn(chatApi, 'setOfficialAccountPin')

beforeEach(() => {
  useUserStore().setUser({ id: 'me' })
  summary.mockResolvedValue(reply({ groupNotice: { recentGroupNotice: groupNotice, unreadCount: 1 } }))
  accounts.mockResolvedValue(reply([account]))
  setPin.mockResolvedValue(reply(null))
})

function open() {
  let notices!: ReturnType<typeof useNotices>
  mount({ setup: () => void (notices = useNotices()), render: () => null })
  const titles = () => notices.notices.value.map(({ title }) => title)
  const find = (title: string) => notices.notices.value.find(notice => notice.title === title)!
  return { ...notices, titles, find }
}

it('keeps the last notices for a start without an answer; a hidden one comes back with the next, or for another account', async () => {
  const first = open()
  expect(first.hasAsked.value).toBe(false)
  await first.refresh()
  expect(first.titles()).toEqual(['群通知', '小萤宝'])

  summary.mockRejectedValue(new Error('offline'))
  accounts.mockRejectedValue(new Error('offline'))
  const later = open()
  expect(later.hasAsked.value).toBe(true)
  await later.refresh()
  expect(later.titles()).toEqual(['群通知', '小萤宝'])

  const markRead = vi.spyOn(chatApi, 'newReadMessage').mockResolvedValue(reply(null))
  later.hide(later.find('群通知'))
  expect(open().titles()).toEqual(['小萤宝'])
  expect(useRedDotStore().groupActivity).toBe(0)
  expect(markRead).toHaveBeenCalledWith({ msgType: ReadMarkerType.GROUP_NOTICES, userId: 'me' })
  const answered = { ...groupNotice, approveTime: '2026-03-02 09:00:00' }
  summary.mockResolvedValue(reply({ groupNotice: { recentGroupNotice: answered } }))
  await later.refresh()
  expect(later.titles()).toEqual(['群通知', '小萤宝'])

  later.hide(later.find('群通知'))
  useUserStore().setUser({ id: 'another' })
  accounts.mockResolvedValue(reply([account]))
  const theirs = open()
  await theirs.refresh()
  expect(theirs.titles()).toEqual(['群通知', '小萤宝'])
})

it('marks an official account read and unread on the device, and pins it once the back end has', async () => {
  const { refresh, find, setOfficialReadState, togglePin } = open()
  await refresh()
  const unread = () => [find('小萤宝').unread, useRedDotStore().officialMessageUnread]
  expect(unread()).toEqual([3, 3])
  setOfficialReadState(find('小萤宝').account!, true)
  expect(unread()).toEqual([0, 0])
  accounts.mockResolvedValue(reply([{ ...account, unreadCount: 5 }]))
  await refresh()
  expect(unread()).toEqual([2, 2])
  setOfficialReadState(find('小萤宝').account!, false)
  expect(unread()).toEqual([1, 1])

  setPin.mockRejectedValue(new Error('offline'))
  await togglePin(find('小萤宝'))
  expect(find('小萤宝').isTop).toBe(false)
  setPin.mockResolvedValue(reply(null))
  await togglePin(find('小萤宝'))
  expect(find('小萤宝').isTop).toBe(true)
})

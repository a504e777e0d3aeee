import { expect, it, vi } from 'vitest'
import { toast } from '@/host/notices'
import { standIn } from '@/host/stand-in'
import { chooseChatVideo } from './choose'

vi.mock('@/host/notices', () => ({ toast: vi.fn() }))

it.each([
  ['a film that the phone cannot play', { errMsg: 'video:fail not readable' }, '视频无法打开，请换一个'],
  ['a film that is too long', { duration: 61 }, '视频时长不能超过60秒'],
  ['a right that was refused', { errMsg: 'chooseVideo:fail no permission' }, '请在浏览器的网站设置里更改权限'],
  ['a change of mind', { errMsg: 'chooseVideo:fail cancel', cancelled: true }, undefined],
])('tells the user of %s', async (_, outcome, told) => {
  vi.mocked(toast).mockClear()
  standIn.next('media.pickVideo', outcome)
  await expect(chooseChatVideo('album')).rejects.toThrow()
  expect(vi.mocked(toast).mock.lastCall?.[0]).toBe(told)
})

/*
 * Mounts the end of real paged lists over a mocked `load`, to tell failures that deserve another
 * try from refusals that don't. An error without a code is followed by a new request at a tap, at
 * the network's return or at mounting; a refusal shows its message and stays.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { ResultCode } from '@/base/enums'
import { createPagedList } from '@/base/paged-list'
import { standIn } from '@/host/stand-in'
import PullRefresh from '../controls/pull-refresh.vue'
import FeedList from './feed-list.vue'
import ListEnd from './list-end.vue'

it('asks again for a page that failed, at a tap, when the network is back and when it is first seen', async () => {
  setActivePinia(createPinia())
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const load = vi.fn().mockRejectedValue(new Error('no network'))
  const list = createPagedList<{ id: number }>({ load })
  const end = mount(ListEnd, { props: { list } })
  await list.loadMore()
  await end.get('button').trigger('click')
  await flushPromises()
  // One call by `loadMore`, one by the tap.
  expect(load).toHaveBeenCalledTimes(2)

  standIn.network('none')
  await flushPromises()
  expect(end.find('button').exists()).toBe(false) // it loads by itself
  // Set before the network returns, since that alone starts the request.
  load.mockResolvedValue({ dataList: [{ id: 1 }], hasMore: 0 })
  standIn.network('wifi')
  await flushPromises()
  expect(list.items.value).toEqual([{ id: 1 }])

  // Fails a single time; after that the answer set above holds again, so mounting the end is
  // enough to fill the list.
  load.mockRejectedValueOnce(new Error('no network'))
  const unseen = createPagedList<{ id: number }>({ load })
  await unseen.loadMore()
  mount(ListEnd, { props: { list: unseen } })
  await flushPromises()
  expect(unseen.items.value).toEqual([{ id: 1 }])
})

it('takes a refusal for the last word', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const load = vi.fn().mockRejectedValue({ code: ResultCode.FAIL, message: '帖子已被删除', data: null })
  const list = createPagedList<any>({ load })
  const end = mount(ListEnd, { props: { list } })
  await list.loadMore()
  expect([end.text(), end.find('button').exists()]).toEqual(['帖子已被删除', false])
  standIn.network('wifi')
  await flushPromises()
  // The network's return has not led to a second request.
  expect(load).toHaveBeenCalledOnce()
  expect(mount(FeedList, { props: { list } }).findComponent(PullRefresh).props('disabled')).toBe(false)
})

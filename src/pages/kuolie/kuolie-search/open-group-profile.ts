/*
 * Hands the opening of a group's page to `throttle`, taking only its `id`.
 */
import { throttle } from '@/base/timing'
import { pages } from '@/host/pages'

export const openGroupProfile = ({ id }: { id: string }) =>
  throttle(() =>
    pages.open('pages/chat/chat-c2cgroup-materials', { id, ingroup: 1, userChoose: 1, from: 'kuolie-search' }),
  )

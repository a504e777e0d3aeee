import { expect, it, vi } from 'vitest'
import { scriptApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import { phone } from '@/host/phone'
import { tellPlaces } from './tell-place'

const at = (position: number) => ({ position, answerPositions: [] })

it('tells once the network is back how far the player has come without it', async () => {
  const play = vi.spyOn(scriptApi, 'startStoryPlay').mockRejectedValue(lostNetwork())
  const tell = tellPlaces('s1')
  await tell(at(3))
  await tell(at(4))
  play.mockReset().mockResolvedValue({ code: 200, message: '', data: undefined })
  phone.network.emit('wifi')
  phone.network.emit('wifi')
  await vi.waitFor(() => expect(play).toHaveBeenCalled())
  expect(play.mock.calls.map(([{ stepNum }]) => stepNum)).toEqual([4])
})

it('keeps nothing that the back end has refused', async () => {
  const play = vi
    .spyOn(scriptApi, 'startStoryPlay')
    .mockRejectedValue({ code: 1001, message: '剧本已下线', data: null })
  await tellPlaces('s2')(at(1))
  play.mockClear()
  phone.network.emit('wifi')
  expect(play).not.toHaveBeenCalled()
})

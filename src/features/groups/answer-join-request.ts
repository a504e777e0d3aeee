import { shallowRef } from 'vue'
import { chatApi } from '@/api'
import type { GroupNotification } from '@/api/records/group'
import { GroupNotifiStatus } from '@/base/enums'
import { useUserStore } from '@/stores/user'
import { toast } from '@/host/notices'

type Answered = Pick<GroupNotification, 'notifiStatus' | 'rejectReason'>

/** Lets the user admit who asks to join a group, or refuse. `settled` hears what was decided. */
export function useJoinAnswers(settled: (request: GroupNotification, answer: Answered) => void) {
  const { userRole } = useUserStore()
  /** The request for whose refusal a reason is asked. */
  const refused = shallowRef<GroupNotification>()
  const answerTo = ({ id }: GroupNotification) => ({ groupLogId: id, handleUserRoleId: userRole.id })

  return {
    refused,
    refuse: (request: GroupNotification) => void (refused.value = request),

    async agree(request: GroupNotification) {
      await chatApi.groupApplyAgree(answerTo(request))
      toast('已同意')
      settled(request, { notifiStatus: GroupNotifiStatus.DONE, rejectReason: '' })
    },

    async sendRefusal(rejectReason: string) {
      const request = refused.value
      if (!request) return
      await chatApi.joinGroupRefuse({ ...answerTo(request), rejectReason })
      refused.value = undefined
      toast('已拒绝')
      settled(request, { notifiStatus: GroupNotifiStatus.REFUSED, rejectReason })
    },
  }
}

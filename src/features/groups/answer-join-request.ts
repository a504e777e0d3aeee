import { shallowRef } from 'vue'
import { chatApi } from '@/api'
import type { GroupNotification } from '@/api/records/group'
import { GroupNotifiStatus } from '@/base/enums'
import { useDrafts } from '@/components/controls/use-draft'
import { useUserStore } from '@/stores/user'
import { toast } from '@/host/notices'

type Answered = Pick<GroupNotification, 'notifiStatus' | 'rejectReason'>

/** Lets the user admit who asks to join a group, or refuse. `settled` hears what was decided. */
export function useJoinAnswers(settled: (request: GroupNotification, answer: Answered) => void) {
  const { userRole } = useUserStore()
  /** The request for whose refusal a reason is asked. */
  const refused = shallowRef<GroupNotification>()
  const openDraft = useDrafts()
  const reason = shallowRef(openDraft('', { text: '' }))
  const answerTo = ({ id }: GroupNotification) => ({ groupLogId: id, handleUserRoleId: userRole.id })

  return {
    refused,
    reason,

    refuse(request: GroupNotification) {
      reason.value = openDraft(`join-refusal-${request.id}`, { text: '' })
      refused.value = request
    },

    async agree(request: GroupNotification) {
      await chatApi.groupApplyAgree(answerTo(request))
      toast('已同意')
      settled(request, { notifiStatus: GroupNotifiStatus.DONE, rejectReason: '' })
    },

    async sendRefusal() {
      const request = refused.value
      if (!request) return
      const draft = reason.value
      const rejectReason = draft.content.text.trim()
      await chatApi.joinGroupRefuse({ ...answerTo(request), rejectReason, requestId: draft.id })
      await draft.clear()
      refused.value = undefined
      toast('已拒绝')
      settled(request, { notifiStatus: GroupNotifiStatus.REFUSED, rejectReason })
    },
  }
}

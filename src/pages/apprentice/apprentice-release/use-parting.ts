import { computed } from 'vue'
import { userApi } from '@/api'
import { genR2RSid } from '@/base/ids'
import { timeout } from '@/base/timing'
import { useAction } from '@/components/controls/use-action'
import { useDraft } from '@/components/controls/use-draft'
import { useRecord } from '@/components/controls/use-record'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { part, partingOf } from '@/features/apprenticeship/deeds'
import { momentsSince } from '@/features/bonds/moments'
import { afterRules } from '@/features/bonds/release-rules'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { useUserStore } from '@/stores/user'

export const LONGEST = 30
/** In seconds: time to read what has become of it. */
const LEAVE_AFTER = 1

const rules = [
  '解除关系后，师父的名师值保留不变',
  '徒弟在当前师父的“师徒见证”中的守护值会保留 60天，60天内如果徒弟重新拜同一位师父，守护值可恢复，超过60天未重新拜师，守护值将被清空。',
]

/** There is no going back to the master that one has parted from. */
const ofMaster = ['pages/apprentice/apprentice-release', 'pages/apprentice/apprentice-witness'] as const

/** In set-up: a master expels its disciple, or the disciple leaves, after its rules and with last words. */
export function useParting() {
  const own = page('pages/apprentice/apprentice-release')
  const { masterDiscipleId: id, type = '1' } = own.query
  const { act, isBusy } = useAction()
  const { askConfirm } = usePageShell()
  const byMaster = Number(type) === 1

  const record = useRecord(async () => {
    const asked = { masterDiscipleRelationId: id, myUserRoleId: useUserStore().userRole.id }
    return (await userApi.masterRelation(asked)).data
  })
  const { data: relation } = record
  /** A teen has words for friends alone. */
  const isMute = computed(() => {
    const { masterInfo, discipleInfo } = relation.value ?? {}
    const pair = [masterInfo?.masterUserRoleId ?? '', discipleInfo?.discipleUserRoleId ?? '']
    return Boolean(relation.value) && useUserStore().isClosedToTeen(genR2RSid(pair))
  })
  const farewell = useDraft(`apprentice-farewell-${id}`, { text: '' })

  const moments = computed(() => {
    if (!relation.value) return []
    const { becomeMasterTime, companionDays } = relation.value
    return momentsSince(
      becomeMasterTime,
      { content: '这一天，你们建立了', highlight: '"师徒关系"' },
      { content: '截止到今天，你们陪伴了彼此', highlight: `${companionDays}天` },
    )
  })

  const end = () =>
    act(async () => {
      const words = isMute.value ? '' : farewell.content.text.trim()
      if (!words && !isMute.value) return toast('请输入最后说的话！')
      if (words.length > LONGEST) return toast('最多输入30个字')
      if (!(await askConfirm(afterRules(rules)))) return
      if (byMaster) {
        const { data } = await userApi.validateExpel(partingOf(id, relation.value!, byMaster, words))
        if (!data.canExpel) return toast(data.message || '无法逐出')
      }
      await part(id, relation.value!, byMaster, words)
      await farewell.clear()
      toast(byMaster ? '逐出成功' : '退出成功')
      await timeout(LEAVE_AFTER)
      await own.backPast(...ofMaster)
    })

  return { byMaster, record, isMute, farewell, moments, isBusy, end, stay: () => own.back() }
}

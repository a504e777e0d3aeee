import { computed, ref, watch } from 'vue'
import { userApi } from '@/api'
import type { BondRelation, BondRelease } from '@/api/records/bond'
import type { Agreement } from '@/base/decide-payment'
import { BondReleaseType } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { uniqueId } from '@/base/random-ids'
import { timeout } from '@/base/timing'
import { useAction } from '@/components/controls/use-action'
import { useRecord } from '@/components/controls/use-record'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import type { Path } from '@/core/routes'
import { releaseBond, rolesOf } from '@/features/bonds/deeds'
import { momentsSince } from '@/features/bonds/moments'
import { afterRules } from '@/features/bonds/release-rules'
import { buy } from '@/features/payment/buy'
import { toast } from '@/host/notices'
import { page, readQuery } from '@/host/pages'
import { useUserStore } from '@/stores/user'

/** Of a release, and of a member's answer to it. */
const OPEN = 5
const ACCEPTED = 6

/** In seconds: time to read what has become of it. */
const LEAVE_AFTER = 1

/** Pages about a bond: there is no going back to them once it ends. */
const ofBond = ['pages/bonds/bond-release', 'pages/bonds/bond-detail', 'pages/bonds/bond-card-promotion'] as const

/** The bond that an application is about, as far as it is told. */
const bondOf = (release: BondRelease): Partial<BondRelation> => ({
  ...release,
  positionType: release.applyType,
  userRoleId: release.liftUserRoleId,
  roleName: release.liftRoleName,
  roleHeadIcon: release.liftRoleHeadIcon,
  pid: release.liftPid,
  receiveUserRoleId: release.liftReceiveUserRoleId,
  receiveRoleName: release.liftReceiveRoleName,
  receiveRoleHeadIcon: release.liftReceiveRoleHeadIcon,
  receivePid: release.liftReceivePid,
})

/** In set-up: a bond is released, by agreement or at a price; or somebody is asked to agree. */
export function useBondRelease() {
  const own = page('pages/bonds/bond-release')
  const { query } = own
  const { act, isBusy } = useAction()
  const { askConfirm } = usePageShell()
  const { userRole: me, isClosedToTeen } = useUserStore()

  const isForced = Number(query.type) === BondReleaseType.FORCED
  const bondApplyId = query.bondApplyId ?? ''
  const userRoleId = query.operatorUserRoleId || me.id
  const card = readQuery(query.bondCard)

  const record = useRecord<BondRelease>(
    async () => {
      const { data } = bondApplyId
        ? await userApi.queryliftBondDetail({ bondApplyId })
        : await userApi.queryBondRescissionDetail({ bondRelationId: card.bondRelationId!, userRoleId })
      return data
    },
    { renewOn: ['BONDS_CHANGED'], once: !bondApplyId },
  )
  const { data: release } = record
  const lastWords = ref('')
  const requestId = uniqueId()

  const bond = computed<Partial<BondRelation>>(() => (bondApplyId && release.value ? bondOf(release.value) : card))
  const isGroup = computed(() => Boolean(release.value?.groupMembers?.length))
  /** Last words are for friends, where a teen writes them: all who are bound read them. */
  const isMute = computed(() =>
    rolesOf(bond.value).some(
      role => !sameId(role.userRoleId, userRoleId) && isClosedToTeen(genR2RSid([userRoleId, role.userRoleId])),
    ),
  )
  const isWaiting = computed(() => release.value?.status === OPEN)
  const ownAnswer = computed(
    () => release.value?.groupMembers?.find(member => sameId(member.userRoleId, userRoleId))?.status ?? OPEN,
  )
  const mayAnswer = computed(
    () => isWaiting.value && !sameId(release.value!.liftUserRoleId, userRoleId) && ownAnswer.value === OPEN,
  )

  const moments = computed(() => {
    if (!release.value) return []
    const { bondTime, bondCardName, timeDesc } = release.value
    return momentsSince(
      bondTime,
      { content: `这一天，你们建立了“${bondCardName}”羁绊关系` },
      { content: `截止到今天，你们陪伴了彼此 ${timeDesc}` },
    )
  })

  watch(
    release,
    release => {
      if (!release) return
      lastWords.value = release.declaration ?? ''
      const hasAsked = sameId(release.liftUserRoleId, userRoleId)
      if (isWaiting.value && !hasAsked && ownAnswer.value === ACCEPTED) toast('你已同意该请求，等待他人处理中')
    },
    { once: true },
  )

  const EXPIRES = '羁绊解除申请超过24小时未处理将自动失效，需重新发起。'
  const retained = () => `羁绊值自解除起保留${release.value!.retainDay}天，在此期间重新绑定即可恢复。`

  async function leave(words: string, ...past: Path[]) {
    toast(words)
    await timeout(LEAVE_AFTER)
    await own.backPast(...past)
  }

  const ask = () =>
    act(async () => {
      const words = lastWords.value.trim()
      if (!isForced && !isMute.value && !words) return toast('请输入最后说的话')
      const rules = isForced
        ? ['无需对方同意，直接销毁羁绊道具并强制解除关系。', '解除后，双方羁绊关系将从榜单移除。']
        : ['若对方同意解除，羁绊道具销毁。双方羁绊关系将从榜单移除。', EXPIRES]
      if (!(await askConfirm(afterRules([...rules, retained()])))) return
      const { rescissionPrice, currencyType } = release.value!
      const rescissionType = isForced ? BondReleaseType.FORCED : BondReleaseType.TOGETHER
      const asked = { requestId, userRoleId, rescissionType, rescissionPrice, currencyType, starLimit: 0 }
      const bondToRelease = { ...card, bondRelationId: card.bondRelationId! }
      if (!isForced) {
        const { data } = await releaseBond(bondToRelease, { ...asked, rescissionDeclaration: words })
        const unreached = rolesOf(card).filter(role => data.unreached.includes(role.userRoleId))
        const names = unreached.map(({ roleName }) => roleName).join('、')
        return leave(names ? `已申请，${names}收不到消息，可在羁绊详情里答复` : '发送申请成功', ...ofBond)
      }
      const price = { price: rescissionPrice, currencyType }
      const pay = (agreed: Agreement) =>
        releaseBond(bondToRelease, { ...asked, ...agreed, rescissionPrice: agreed.price })
      const { outcome } = await buy(price, pay, own)
      if (outcome === 'bought') await leave('强制解除成功', ...ofBond)
    })

  const refuse = () =>
    act(async () => {
      if (isGroup.value) await userApi.relationshipGroupRescissionRefuse({ userRoleId, applyId: bondApplyId })
      else await userApi.applyRescissionRefuse({ userRoleId, bondApplyId })
      await leave('已拒绝')
    })

  const accept = () =>
    act(async () => {
      const rule = '若你同意解除，羁绊道具销毁。双方羁绊关系将从榜单移除。'
      if (!(await askConfirm(afterRules([rule, EXPIRES, retained()])))) return
      if (!isGroup.value) {
        await userApi.applyRescissionPass({ userRoleId, bondApplyId })
        return leave('同意解除成功')
      }
      const { data } = await userApi.relationshipGroupRescissionAccept({ userRoleId, applyId: bondApplyId })
      await leave(data.isAllPass ? '同意解除成功' : '已同意解除该羁绊，请等待其他参与者处理')
    })

  return {
    isForced,
    isReview: Boolean(bondApplyId),
    hasAsked: Number(query.applicant) === 1,
    bond,
    release,
    isGroup,
    mayAnswer,
    moments,
    lastWords,
    isMute,
    isBusy,
    record,
    ask,
    accept,
    refuse,
    explain: () => own.open('pages/bonds/bond-agreement', { rescissionDescStr: release.value?.rescissionDesc }),
  }
}

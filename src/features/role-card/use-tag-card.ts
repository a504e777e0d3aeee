import { computed, reactive, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { RoleCard, RoleLabel, RoleLabels } from '@/api/records/role'
import { withoutQuery } from '@/base/picture-address'
import { toast } from '@/host/notices'
import { emptyRole } from '@/stores/account-defaults'
import { useUserStore } from '@/stores/user'
import { nextLabels } from './next-labels'

export type TagCardData = RoleCard & Pick<RoleLabels, 'labels'>

const emptyCard = (): TagCardData => ({
  userRoleInfo: emptyRole(),
  labels: [],
  badgeImages: [],
  tags: '',
  labelList: [],
  signatureTitle: '',
  signatureContent: '',
})

const maxTagsLen = 10

/** The card of the current role, and a choice among the labels that it may carry. */
export function useTagCard() {
  const tagCardData = reactive(emptyCard())
  const cardTags = shallowRef<RoleLabel[]>([])
  const selectedTags = shallowRef<RoleLabel[]>([])
  const selectedTagIds = computed(() => selectedTags.value.map(({ id }) => id))
  /** A card that was asked for before the words changed has the old ones. */
  let mottoVersion = 0

  const role = ({ userRoleInfo }: Partial<RoleLabels>) => ({
    ...emptyRole(),
    ...userRoleInfo,
    roleHeadIcon: withoutQuery(userRoleInfo?.roleHeadIcon ?? ''),
  })
  const onChangeTagsCard = () => void (cardTags.value = nextLabels(tagCardData.labels, cardTags.value))

  /** Reads the labels to choose from. */
  async function getCardData() {
    const { data } = await userApi.queryUserInfo({ userRoleId: useUserStore().userRole.id })
    const { labels, badgeImages = [] } = data
    Object.assign(tagCardData, { userRoleInfo: role(data), labels: labels ?? [], badgeImages })
    onChangeTagsCard()
    return data
  }

  /** Reads the card; `preserveMotto`: but for the words that the user has just written. */
  async function getUserCardData({ preserveMotto = false } = {}) {
    const version = mottoVersion
    const userRoleId = useUserStore().userRole.id
    const { data } = await userApi.queryRoleCard({ userRoleId })
    if (version !== mottoVersion || userRoleId !== useUserStore().userRole.id) return data
    const { tags = '', badgeImages = [], labelList, signatureTitle = '', signatureContent = '' } = data
    Object.assign(tagCardData, { userRoleInfo: role(data), tags, badgeImages, labelList: labelList ?? [] })
    if (!preserveMotto) Object.assign(tagCardData, { signatureTitle, signatureContent })
    return data
  }

  function setMottoData(signatureTitle: string, signatureContent: string) {
    mottoVersion++
    Object.assign(tagCardData, { signatureTitle, signatureContent })
  }

  function onToggleTag(label: RoleLabel) {
    const others = selectedTags.value.filter(({ id }) => id !== label.id)
    if (others.length < selectedTags.value.length) selectedTags.value = others
    else if (others.length < maxTagsLen) selectedTags.value = [...others, label]
    else toast(`最多只能选择 ${maxTagsLen} 个标签`)
  }

  const saveTags = () =>
    userApi.saveRoleCard({ userRoleId: useUserStore().userRole.id, labelIds: selectedTagIds.value })

  return {
    tagCardData,
    /** Some of the labels; `onChangeTagsCard` shows others. */
    cardTags,
    onChangeTagsCard,
    selectedTags,
    selectedTagIds,
    hasSelectedTag: computed(() => selectedTags.value.length > 0),
    setSelectedTags: (tags: RoleLabel[]) => void (selectedTags.value = tags),
    onToggleTag,
    saveTags,
    maxTagsLen,
    getCardData,
    getUserCardData,
    setMottoData,
  }
}

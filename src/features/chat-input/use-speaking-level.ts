import { computed, ref, watch } from 'vue'
import { userApi } from '@/api'
import { whenShown } from '@/host/pages'

interface Speaker {
  isgroup?: boolean
  speakLevelLimit?: number
  currentRoleId?: string
  currentRoleLevel?: number
}

/** Whether the group wants a higher level of the speaking role. While the level is not known, it may speak. */
export function useSpeakingLevel(speaker: Speaker) {
  const loadedLevel = ref<number>()
  const shown = whenShown()

  async function load(id: string) {
    const { data } = await userApi.queryUserRoleDetail({ id })
    if (!data || speaker.currentRoleId !== id) return
    loadedLevel.value = Number(data.level) || 0
  }
  watch(
    () => speaker.currentRoleId,
    id => {
      loadedLevel.value = undefined
      if (id && speaker.currentRoleLevel === undefined) shown.then(() => load(id)).catch(() => {})
    },
    { immediate: true },
  )

  return computed(() => {
    const level = speaker.currentRoleLevel ?? loadedLevel.value
    return Boolean(speaker.isgroup) && level !== undefined && level < (speaker.speakLevelLimit ?? 0)
  })
}

import { ref, watch } from 'vue'

/** Whether only the input row shows. The page asks for it, and hears when the composer folds or unfolds by itself. */
export function useFolding(props: { isConcise?: boolean }, tell: (isFolded: boolean) => void) {
  const isFolded = ref(props.isConcise)
  watch(
    () => props.isConcise,
    isConcise => (isFolded.value = isConcise),
  )

  function fold(isWanted: boolean) {
    isFolded.value = isWanted
    tell(isWanted)
  }
  return { isFolded, fold }
}

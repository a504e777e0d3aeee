import type { Directive } from 'vue'

/**
 * `v-focus` puts the focus into a field as it appears, for users who came to write. (`autofocus` works for the first
 * page alone.)
 */
export const vFocus: Directive<HTMLElement, boolean | undefined> = {
  mounted: (field, { value = true }) => {
    if (value) field.focus({ preventScroll: true })
  },
}

import type { Directive } from 'vue'

/** The user came to write: `v-focus` puts the keyboard to this field. (`autofocus` works for the first page alone.) */
export const vFocus: Directive<HTMLElement, boolean | undefined> = {
  mounted: (field, { value = true }) => {
    if (value) field.focus({ preventScroll: true })
  },
}

import { defineComponent, type PropType, type VNode } from 'vue'

/**
 * One row of a virtual list, which draws itself anew whenever a row comes or goes. This keeps the rows that stay out of
 * it: they are drawn again only when they or what they read have changed.
 */
export const ListRow = defineComponent({
  props: {
    row: { type: Object, required: true },
    /** For rows that look different by their place, or by the row above. */
    index: Number,
    previous: Object,
    draw: { type: Function as PropType<(slot: any) => unknown>, required: true },
  },
  setup: props => () => props.draw({ row: props.row, index: props.index, previous: props.previous }) as VNode[],
})

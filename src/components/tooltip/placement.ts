export type Side = 'top' | 'bottom' | 'left' | 'right'
export type Placement = Side | `${Side}-${'start' | 'end'}`

interface Box {
  top: number
  bottom: number
  width: number
  height: number
}

type Area = Pick<Box, 'top' | 'bottom'>

/** CSS offsets in px; those that are missing stay "auto". */
type Offsets = Partial<Record<Side, number>>

export interface Placed {
  /** Where the bubble lies, seen from its anchor. */
  side: Side
  /** From the edges of the anchor. */
  bubble: Offsets
  /** From the edges of the bubble; missing where the bubble lies on its anchor. */
  arrow?: Offsets
}

const GAP = 8
const ARROW = 6
/** What bars cover at both ends of the window. */
const COVERED_ABOVE = 88
const COVERED_BELOW = 62

/** The wanted side, or the opposite one when only that has room; undefined when neither has. */
function roomySide(side: Side, anchor: Box, height: number, windowHeight: number, area: Area): Side | undefined {
  if (side === 'left' || side === 'right') return side
  const above = anchor.top - Math.max(COVERED_ABOVE, area.top)
  const below = Math.min(windowHeight - COVERED_BELOW, area.bottom) - anchor.bottom
  const needed = height + GAP
  if (above < needed && below < needed) return undefined
  if (above < needed) return 'bottom'
  if (below < needed) return 'top'
  return side === 'top' && below > above ? 'bottom' : side
}

const opposite: Record<Side, Side> = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' }

/** Where a tooltip lies beside its anchor. Heights are those of the window; what leaves the area is cut off. */
export function place(
  placement: Placement,
  anchor: Box,
  { width, height }: Pick<Box, 'width' | 'height'>,
  windowHeight: number,
  area: Area = { top: 0, bottom: windowHeight },
): Placed {
  const [wanted, alignment] = placement.split('-') as [Side, 'start' | 'end' | undefined]
  const side = roomySide(wanted, anchor, height, windowHeight, area)
  if (!side) {
    const top = (area.top + area.bottom - height) / 2
    return { side: top < anchor.top ? 'top' : 'bottom', bubble: { top: top - anchor.top } }
  }
  const isBeside = side === 'left' || side === 'right'
  const [start, end]: Side[] = isBeside ? ['top', 'bottom'] : ['left', 'right']
  const [anchorLength, bubbleLength] = isBeside ? [anchor.height, height] : [anchor.width, width]
  const away = { [opposite[side]]: (isBeside ? anchor.width : anchor.height) + GAP }
  if (alignment === 'start') return { side, bubble: { ...away, [start!]: 0 }, arrow: { [start!]: GAP } }
  if (alignment === 'end') return { side, bubble: { ...away, [end!]: 0 }, arrow: { [end!]: GAP } }
  return {
    side,
    bubble: { ...away, [start!]: (anchorLength - bubbleLength) / 2 },
    arrow: { [start!]: bubbleLength / 2 - ARROW },
  }
}

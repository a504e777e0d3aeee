/** The caller's own record; these fields are read by the tabs. */
export interface TabEntry {
  title?: string
  name?: string
  label?: string
  badge?: string | number
  /** A tap does nothing. */
  disabled?: boolean
  /** Shows a lock, and a tip instead of its panel. */
  unopened?: boolean
  isUnopened?: boolean
  unopenedTip?: string
  [field: string]: any
}

export interface TabSlot {
  tab: TabEntry
  index: number
  active: boolean
}

export const titleOf = (tab: TabEntry) => tab.title ?? tab.name ?? tab.label
export const isUnopened = (tab: TabEntry) => Boolean(tab.unopened || tab.isUnopened)

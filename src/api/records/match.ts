import type { UserRole } from './role'

/** A role that the fate match proposes. */
export interface MatchedRole extends UserRole {
  category: { id1: string; name1: string; id2: string; name2: string; icon2: string }
  labelNames: string[]
  userRoleCreatedAt: string
}

export interface MatchQuestion {
  id: string
  title: string
  optionList: { key: string; value: string }[]
}

export interface PlotLine {
  plotId: string
  plotContent: string
}

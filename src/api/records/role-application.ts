import type { Flag } from './common'

interface Answer {
  /** 1 pending, 2 approved, 3 withdrawn, 4 rejected. */
  applyStatus?: number
  /** The catalogue role made from an approved application. */
  roleId?: string
}

interface Common extends Answer {
  userId: string
  planetId: string
  name: string
  headIcon: string
  addToMyRole: Flag
}

interface Character {
  gender: 'M' | 'F' | 'NO'
  age: string
  height: string
  weight: string
  appearanceFeatures: string
  characterTraits: string
  interestsHobbies: string
  characterExperiences: string
  worldviewDescription: string
  canBePlayedOthers: Flag
}

/** An application for a new role; its body stands under the key of its kind. */
export interface RoleApplication {
  applyId: string
  /** A `ROLE_CREATE_TYPE`. */
  type: number
  userId: string
  roleCommonApply?: Common & {
    categoryId1: string
    categoryId2: string
    categoryId3: string
    category3Name: string
    descr: string
    createReason: string
  }
  roleOcApply?: Common & Character & { categoryId: string; category?: { id1: string; id2: string } }
  roleDeriveApply?: Common &
    Character & { categoryId1: string; categoryId3: string; category3Name: string; createReason: string }
}

export interface RoleApplicationRule {
  type: number
  createNote: string
}

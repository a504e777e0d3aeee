import type { PagedList } from '@/base/paged-list'
import { createPrompt } from '@/core/prompts/prompt'

/** A role of the catalogue that the user may act as. */
export interface OfferedRole {
  id: string
  name: string
  headIcon: string
  descr?: string
  userCount?: number
}

export interface RoleOffer {
  /** Who it is about: "当前身份" and the name. */
  label: string
  name: string
  hint: string
  roles: PagedList<OfferedRole>
}

/** Answers true once the user has taken one of the roles on. */
export const roleOffer = createPrompt<RoleOffer, boolean>()

/** A word for the authors, on the planet home. */
export const likeGuide = createPrompt({
  turn: 'hint',
  fits: route => route === 'pages/star/star-home',
  seconds: 10,
})

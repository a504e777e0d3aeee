import { createPrompt } from '@/core/prompts/prompt'

export interface SignInResult {
  experience: number
  /** 2: all roles of the account at once. */
  signDailogType?: number
}

/** What the daily sign-in has brought. Resolves when the user has seen it. */
export const signInResult = createPrompt<{ content: SignInResult }>()

import { createPrompt } from '@/core/prompts/prompt'

export const bondShop = createPrompt<object, true>()
/** Sells a bond card to who has none. Answers whether one was bought: it then lies in the bag. */
export const openBondShop = async () => (await bondShop.raise({})) ?? false

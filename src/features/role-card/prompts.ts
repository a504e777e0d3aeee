import { createPrompt } from '@/core/prompts/prompt'

/** On the planet home, who is new introduces a role. Answers true once the user has done with it. */
export const cardOffer = createPrompt<{ isNewcomer: boolean }, boolean>({
  turn: 'welcome',
  fits: route => route === 'pages/star/star-home',
  waits: true,
})

import { shorten } from '@/messages/emoji'

const LONGEST = 8

/** As it stands in a bar, beside what else is there. */
export const scriptTitle = (name = '') => shorten(name, LONGEST)

import type { Post } from '@/api/records/post'

/** The small picture of a post in a list; empty for a text alone. */
export const pictureOf = ({ imgs, videoImg }: Post) => imgs?.[0] || videoImg || ''

import { withoutQuery } from '@/base/picture-address'
import { events } from '@/host/events'

/** Opens the pictures of a post or a comment above the page, this one first. */
export const previewPictures = (pictures: string[], initialIndex: number) =>
  events.emit('SHOW_MEDIA_PREVIEW', {
    mediaList: pictures.map(picture => ({ type: 'image', url: withoutQuery(picture), thumbnail: picture })),
    initialIndex,
  })

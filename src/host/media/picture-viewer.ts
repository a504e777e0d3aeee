import { showImagePreview } from 'vant'

/** A module of its own, so that it is loaded with the first picture that somebody looks at. */
export const showPictures = showImagePreview

/** The kinds of files that the object store takes. */
export const fileExtensions = ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'mp4', 'mov', 'webm', 'aac', 'm4a']

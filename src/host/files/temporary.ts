const contents = new Map<string, Blob>()

/** Files that die with the page: picked ones, recordings, captures. Their path is an address that views can load. */
export const temporary = {
  add(content: Blob) {
    const path = URL.createObjectURL(content)
    contents.set(path, content)
    return path
  },
  get: (path: string) => contents.get(path),
  remove(path: string) {
    if (contents.delete(path)) URL.revokeObjectURL(path)
  },
}

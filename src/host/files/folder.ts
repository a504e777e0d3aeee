/** Ends the name of a file that is still being written. */
export const UNFINISHED = '.part'

declare global {
  interface FileSystemFileHandle {
    move(name: string): Promise<void>
    /** In workers only. */
    createSyncAccessHandle(): Promise<{
      write(part: BufferSource): number
      truncate(size: number): void
      flush(): void
      close(): void
    }>
  }
}

/** The folder of a path in the browser's private file system, and the last part of the path. */
export async function openFolder(path: string, create: boolean) {
  const parts = path.split('/').filter(Boolean)
  const name = parts.pop() ?? ''
  let folder = await navigator.storage.getDirectory()
  for (const part of parts) folder = await folder.getDirectoryHandle(part, { create })
  return { folder, name }
}

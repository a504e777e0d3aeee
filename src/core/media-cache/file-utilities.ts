import { files } from '@/host/files'

// Steps on files that never reject. Folders come into being with their first file.

export const fileExists = (path: string) =>
  files.size(path).then(
    () => true,
    () => false,
  )

/** Also true when there was no such file. */
export const removeFile = (path: string) =>
  files.remove(path).then(
    () => true,
    () => false,
  )

/** So many at a time. */
export async function inBatches<T>(items: T[], batchSize: number, work: (item: T) => Promise<unknown>) {
  for (let start = 0; start < items.length; start += batchSize) {
    await Promise.all(items.slice(start, start + batchSize).map(work))
  }
}

/** Answers how many could not be removed. */
export async function removeFilesInBatches(paths: string[], batchSize = 20) {
  let failures = 0
  await inBatches(paths, batchSize, async path => {
    if (!(await removeFile(path))) failures++
  })
  return failures
}

import { answerCalls } from '../worker-calls'
import { openFolder, UNFINISHED } from './folder'

/** Phones' web views write private files only in a worker. */
async function fill(file: FileSystemFileHandle, content: Blob) {
  const access = await file.createSyncAccessHandle()
  try {
    access.truncate(0)
    const reader = content.stream().getReader()
    for (let part = await reader.read(); !part.done; part = await reader.read()) access.write(part.value)
    access.flush()
  } finally {
    access.close()
  }
}

async function write(path: string, content: Blob) {
  const { folder, name } = await openFolder(path, true)
  // The oldest phones can't rename.
  if (!('move' in FileSystemFileHandle.prototype))
    return fill(await folder.getFileHandle(name, { create: true }), content)
  const unfinished = await folder.getFileHandle(name + UNFINISHED, { create: true })
  await fill(unfinished, content)
  // Named only when complete, so that no reader ever meets half a file.
  await folder.removeEntry(name).catch(() => {})
  await unfinished.move(name)
}

let last: Promise<unknown> = Promise.resolve()

const calls = {
  write(path: string, content: Blob) {
    const done = last.then(() => write(path, content))
    last = done.catch(() => {})
    return done
  },
}

export type WriteCalls = typeof calls

answerCalls(calls)

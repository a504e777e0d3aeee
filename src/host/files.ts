import { bytesToHex } from '@noble/hashes/utils.js'
import { HostError } from './error'
import { openFolder, UNFINISHED } from './files/folder'
import { temporary } from './files/temporary'
import type { WriteCalls } from './files/write-worker'
import WriteWorker from './files/write-worker?worker&inline'
import { ownName } from './phone'
import { callWorker } from './worker-calls'

const SHIPPED = '_www/'
const PRIVATE = '_doc/'

/** Comes with this file: who writes a message may have no network to fetch the worker. */
let writer: ReturnType<typeof callWorker<WriteCalls>> | undefined

/** Some browsers have no private files, or refuse them: there they last as long as the page. */
const inMemory = new Map<string, Blob>()
let keeping: Promise<boolean> | undefined
const areKept = () =>
  (keeping ??= openFolder('', false).then(
    () => true,
    () => false,
  ))

/** Addresses of private files that views have loaded, by path. */
const addresses = new Map<string, string>()

function forgetAddresses(path: string) {
  for (const [known, address] of addresses) {
    if (known !== path && !known.startsWith(`${path}/`)) continue
    URL.revokeObjectURL(address)
    addresses.delete(known)
  }
}

function privatePath(path: string, call: string) {
  if (!path.startsWith(PRIVATE)) throw new HostError(`files.${call}:fail not in "${PRIVATE}": ${path}`)
  return ownName(`files/${path}`)
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError'

/** The file at any path of this module, temporary ones included. */
export async function readFile(path: string): Promise<Blob> {
  const picked = temporary.get(path)
  if (picked) return picked
  const missing = new HostError(`files.read:fail no such file: ${path}`)
  if (path.startsWith(SHIPPED)) {
    const answer = await fetch(shippedAddress(path))
    if (!answer.ok) throw missing
    return answer.blob()
  }
  const place = privatePath(path, 'read')
  const remembered = inMemory.get(path)
  if (remembered) return remembered
  if (!(await areKept())) throw missing
  try {
    const { folder, name } = await openFolder(place, false)
    return await (await folder.getFileHandle(name)).getFile()
  } catch (error) {
    throw isMissing(error) ? missing : error
  }
}

const dirOf = (path: string) => path.slice(0, path.lastIndexOf('/') + 1)
const shippedAddress = (path: string) => new URL(path.slice(SHIPPED.length), document.baseURI).href

/**
 * "_doc/" is private and kept, "_www/" is shipped with the app and read only; temporary paths, which pickers and
 * captures give, die with the page.
 */
export const files = {
  async write(path: string, content: Blob | string) {
    const target = privatePath(path, 'write')
    const blob = typeof content === 'string' ? await (await fetch(content)).blob() : content
    if (await areKept()) {
      writer ??= callWorker(new WriteWorker({ name: 'files' }))
      await writer('write', target, blob)
    } else inMemory.set(path, blob)
    forgetAddresses(path)
  },

  read: async (path: string) => (await readFile(path)).text(),

  size: async (path: string) => (await readFile(path)).size,

  copy: async (from: string, to: string) => files.write(to, await readFile(from)),

  /** As if it had just been picked: its path is an address that views can load. */
  temporaryCopy: async (path: string) => temporary.add(await readFile(path)),

  async move(from: string, to: string) {
    if (from === to) return
    await files.copy(from, to)
    await files.remove(from)
  },

  /** Removes a file, or a folder with all it holds. */
  async remove(path: string) {
    if (temporary.get(path)) return temporary.remove(path)
    const place = privatePath(path, 'remove')
    for (const known of inMemory.keys()) if (known === path || known.startsWith(`${path}/`)) inMemory.delete(known)
    try {
      if (!(await areKept())) return forgetAddresses(path)
      const { folder, name } = await openFolder(place, false)
      await folder.removeEntry(name, { recursive: true })
    } catch (error) {
      if (!isMissing(error)) throw error
    }
    forgetAddresses(path)
  },

  /** Paths of the files right in the folder. */
  async list(path: string): Promise<string[]> {
    const inside = path.endsWith('/') ? path : `${path}/`
    const place = `${privatePath(inside, 'list')}/*`
    if (!(await areKept())) return [...inMemory.keys()].filter(known => dirOf(known) === inside).sort()
    const found: string[] = []
    try {
      const { folder } = await openFolder(place, false)
      for await (const [name, entry] of folder.entries()) {
        if (entry.kind === 'file' && !name.endsWith(UNFINISHED)) found.push(inside + name)
      }
    } catch (error) {
      if (!isMissing(error)) throw error
    }
    return found.sort()
  },

  /** SHA-256, in hexadecimal. */
  async digest(path: string) {
    const digest = await crypto.subtle.digest('SHA-256', await (await readFile(path)).arrayBuffer())
    return bytesToHex(new Uint8Array(digest))
  },

  /** An address that a view can load. */
  async url(path: string) {
    if (temporary.get(path)) return path
    if (path.startsWith(SHIPPED)) return shippedAddress(path)
    const known = addresses.get(path)
    if (known) return known
    const address = URL.createObjectURL(await readFile(path))
    addresses.set(path, address)
    return address
  },
}

import { ownName } from './phone'

// The browser brings its storage to the disk up to a minute late. What a killed app must not forget lies in a database of
// its own besides, which has it at once.

/** A value as it stands in the storage, and when it was set there, in ms. */
export interface Kept {
  text: string | null
  setAt: number
}

const VALUES = 'values'

const done = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

let opening: Promise<IDBDatabase> | undefined
function open() {
  const start = async () => {
    const request = indexedDB.open(ownName('storage'))
    request.onupgradeneeded = () => request.result.createObjectStore(VALUES)
    return done(request)
  }
  return (opening ??= start())
}

export async function keepAtOnce(name: string, value: Kept) {
  const change = (await open()).transaction(VALUES, 'readwrite', { durability: 'strict' })
  await done(change.objectStore(VALUES).put(value, name))
}

/** All of it in one go: a start waits for it. */
export async function readKept() {
  const values = (await open()).transaction(VALUES).objectStore(VALUES)
  const [names, kept] = await Promise.all([done(values.getAllKeys()), done<Kept[]>(values.getAll())])
  return names.map((name, index) => [String(name), kept[index]!] as const)
}

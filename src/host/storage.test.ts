import { beforeEach, expect, test, vi } from 'vitest'

async function storageOf(phone: string) {
  vi.resetModules()
  history.replaceState(null, '', phone ? `/?phone=${phone}` : '/')
  const { storage } = await import('./storage')
  return storage as Record<keyof typeof storage, (key?: string, value?: unknown) => any>
}

beforeEach(() => localStorage.clear())

test('values are copied in and out; a missing or damaged one is an empty text', async () => {
  const storage = await storageOf('')
  const record = { list: [1] }
  storage.set('record', record)
  record.list.push(2)
  storage.get('record').list.push(3)
  expect(storage.get('record')).toEqual({ list: [1] })
  storage.set('nothing', null)
  expect(storage.get('nothing')).toBeNull()
  storage.set('nothing', undefined)
  expect(storage.get('nothing')).toBe('')
  localStorage.setItem('damaged', '{')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(storage.get('damaged')).toBe('')
})

test('phones keep apart, and clearing one leaves the others', async () => {
  const plain = await storageOf('')
  const a = await storageOf('a')
  const ab = await storageOf('ab')
  for (const [name, storage] of Object.entries({ plain, a, ab })) storage.set('name', name)
  a.clear()
  expect([plain, a, ab].map(storage => storage.get('name'))).toEqual(['plain', '', 'ab'])
  plain.clear()
  expect([plain, a, ab].map(storage => storage.get('name'))).toEqual(['', '', 'ab'])
})

test('what an older app kept in another form counts as empty', async () => {
  const storage = await storageOf('')
  const forms = [null, 'text', 1, [2], { a: 3 }]
  const read = forms.map(form => (storage.set('form', form), [storage.list('form'), storage.record('form')]))
  expect(read).toEqual([
    [[], {}],
    [[], {}],
    [[], {}],
    [[2], {}],
    [[], { a: 3 }],
  ])
})

test('a storage that is full or refused keeps its values as long as the page lasts', async () => {
  const storage = await storageOf('')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('localStorage', undefined)
  storage.set('name', 'a')
  storage.set('other', 'b')
  storage.remove('other')
  expect([storage.get('name'), storage.get('other')]).toEqual(['a', ''])
  storage.clear()
  expect(storage.get('name')).toBe('')
  vi.unstubAllGlobals()
})

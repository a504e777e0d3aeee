/*
 * Drives `uploadCos` from a picked file to its stored address, with only the edges replaced:
 * `request` hands out credentials, `http.upload` answers as the store, and `standIn` supplies what
 * the device's pickers return. Most tests register a blob in `temporary`, pass its path on and
 * then look at the form given to `upload`, at the returned address or at the refusal. Size and
 * duration checks come before the transfer, so several tests also assert that `upload` was not
 * called. Refusals come in different shapes (errors, objects with `errMsg` or `type`, plain
 * strings), and each test pins the one its caller receives.
 */
import { createHash, createHmac } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HostError } from '@/host/error'
import { http } from '@/host/http'
import { temporary } from '@/host/files/temporary'
import * as notices from '@/host/notices'
import { standIn } from '@/host/stand-in'
import { storage } from '@/host/storage'
import { request } from '../http-client'
import { uploadCos } from '.'

// Vitest hoists this call above the imports, so `uploadCos` already gets the replaced `request`
// when it loads.
vi.mock('../http-client', () => ({ request: vi.fn() }))

const MB = 1024 * 1024
const credentials = {
  tmpSecretId: 'id',
  tmpSecretKey: 'secret',
  token: 'session',
  bucket: 'b-1',
  region: 'r-1',
  startTime: 5000,
}
const toast = vi.spyOn(notices, 'toast').mockImplementation(() => {})
vi.spyOn(notices, 'showLoading').mockImplementation(() => {})
const upload = vi.spyOn(http, 'upload')

/** A file of that size without its memory. */
const fileOf = (megabytes: number, type: string) =>
  temporary.add(Object.defineProperty(new Blob(['x'], { type }), 'size', { value: Math.round(megabytes * MB) }))
/**
 * The same path stands under `path` and `tempFilePath`, and the size is stated again beside the
 * blob's own, so both have to agree.
 */
const picked = (name: string, megabytes: number, type: string) => {
  const path = fileOf(megabytes, type)
  return { path, tempFilePath: path, size: Math.round(megabytes * MB), type, name }
}

// Clearing forgets the recorded calls but keeps implementations. The default answers are therefore
// set anew, or the upload that never settles in one test would carry over into the next.
beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(request).mockResolvedValue({ code: 200, message: '', data: credentials })
  upload.mockResolvedValue({ status: 204, body: '' })
})
afterEach(() => vi.useRealTimers())

// The key takes only the extension from `头像.JPG`, in lower case; the name itself is replaced by
// `file_` and a generated part.
test('a file goes up in a form that its own credentials sign', async () => {
  const address = await uploadCos.uploadCosTempFilePath({
    tempFilepath: fileOf(1, 'image/jpeg'),
    filename: '头像.JPG',
    path: 'role',
  })
  const { form, name } = upload.mock.lastCall![0]
  expect(name).toBe('file')
  expect(form!.key).toMatch(/^test\/role\/file_\w+\.jpg$/)
  expect(address).toBe(`/media/${form!.key}`)

  const policy = atob(form!.policy!)
  // The window is in seconds and starts at the server's `startTime`: 5000 to 5900 here, which
  // makes the policy expire at 01:38:20 on 1 January 1970.
  const [from, until] = form!['q-key-time']!.split(';').map(Number) as [number, number]
  expect([from, until]).toEqual([credentials.startTime, credentials.startTime + 900]) // whatever the phone's clock says
  expect(JSON.parse(policy)).toEqual({
    expiration: new Date(until * 1000).toISOString(),
    conditions: [
      { 'q-sign-algorithm': 'sha1' },
      { 'q-ak': 'id' },
      { 'q-sign-time': `${from};${until}` },
      { bucket: 'b-1' },
      { key: form!.key },
    ],
  })
  // Signing takes two steps. The hex text of the first HMAC, not its raw bytes, is the key of the
  // second, and what gets signed is the SHA-1 of the decoded policy, not of its Base64 form.
  const mac = (key: string, text: string) => createHmac('sha1', key).update(text).digest('hex')
  const signKey = mac('secret', `${from};${until}`)
  expect(form!['q-signature']).toBe(mac(signKey, createHash('sha1').update(policy).digest('hex')))
  expect(form!['x-cos-security-token']).toBe('session')
})

// The type decides when the name is absent or has no extension. A type that is neither picture nor
// video ends as `png`, even though the name says `pdf`.
test.each([
  ['video/quicktime', undefined, 'mov'],
  ['video/mp4', 'clip.MP4', 'mp4'],
  ['image/webp', 'no extension', 'webp'],
  ['application/pdf', 'a.pdf', 'png'],
])('the extension of %s named %s is %s', async (type, filename, extension) => {
  expect(await uploadCos.uploadCosTempFilePath({ tempFilepath: fileOf(1, type), filename })).toMatch(
    new RegExp(`\\.${extension}$`),
  )
})

// These blobs have no type, so the extension has to come from the first bytes. The two `ftyp` rows
// differ only in the brand after it: `isom` is a video, `heic` a picture that falls back to `png`.
test.each([
  ['\x1aE\xdf\xa3', 'webm'],
  ['\0\0\0\x1cftypisom', 'mp4'],
  ['\0\0\0\x1cftypheic', 'png'],
  ['\x89PNG', 'png'],
  ['GIF89a', 'gif'],
])('a kept file that begins with %j is named .%s', async (start, extension) => {
  // One byte per letter. Given the string itself, `Blob` would encode it as UTF-8 and turn `\x89`
  // into two bytes.
  const content = new Blob([Uint8Array.from(start, letter => letter.charCodeAt(0))])
  expect(await uploadCos.uploadCosTempFilePath({ tempFilepath: temporary.add(content) })).toMatch(
    new RegExp(`\\.${extension}$`),
  )
})

// An unknown scene gets the 1.5 MB limit, so 1.6 MB is refused there while `post` still takes 10
// MB.
test.each([
  ['role_avatar', 6, '上传图片过大（6.00MB），限制5.0MB，请调整后再试'],
  ['post', 10, undefined],
  ['unheard of', 1.6, '上传图片过大（1.60MB），限制1.5MB，请调整后再试'],
])('scene %s with %d MB', async (scene, megabytes, message) => {
  const done = uploadCos.uploadCosTempFilePath({ tempFilepath: fileOf(megabytes, 'image/png'), scene })
  if (message) await expect(done).rejects.toMatchObject({ message })
  else await done
  expect(upload).toHaveBeenCalledTimes(message ? 0 : 1)
})

test('progress is told, and setting the abort holder cancels at the next report', async () => {
  // The body reads `abortHolder` before its declaration below, which works because it runs only
  // once the upload starts.
  upload.mockImplementation(async ({ onProgress, signal }) => {
    onProgress!(40)
    abortHolder.value = true
    // The flag is set between two reports, so this one is the first that can notice it. Its 60
    // still reaches the progress holder before the upload ends.
    onProgress!(60)
    if (signal!.aborted) throw new HostError('request:fail cancelled', { cancelled: true })
    return { status: 200, body: '' }
  })
  const progressHolder = { value: 0 }
  const abortHolder = { value: false }
  const done = uploadCos.uploadCosTempFilePath({ tempFilepath: fileOf(1, 'image/png'), progressHolder, abortHolder })
  await expect(done).rejects.toMatchObject({ cancelled: true })
  expect(progressHolder.value).toBe(60)
  // The holder is back at false, so it can serve another upload without cancelling it at once.
  expect(abortHolder.value).toBe(false)
})

test('an upload that stands still can be cancelled too', async () => {
  const cancelled = new HostError('request:fail cancelled', { cancelled: true })
  // Without any progress report, only the abort signal can settle this promise.
  upload.mockImplementation(
    ({ signal }) => new Promise((_, reject) => signal!.addEventListener('abort', () => reject(cancelled))),
  )
  const abortHolder = { value: false }
  const done = uploadCos.uploadCosTempFilePath({ tempFilepath: fileOf(1, 'image/png'), abortHolder })
  // The flag must be set while the transfer is under way; set earlier, it would test a cancel
  // before the start.
  await expect.poll(() => upload.mock.calls.length).toBe(1)
  abortHolder.value = true
  await expect(done).rejects.toBe(cancelled)
})

// The transport resolves whatever the status is, so the uploader itself has to turn a 403 into a
// failure.
test('a store that refuses the file fails the upload', async () => {
  upload.mockResolvedValue({ status: 403, body: 'AccessDenied' })
  const done = uploadCos.uploadCosTempFilePath({ tempFilepath: fileOf(1, 'image/png') })
  await expect(done).rejects.toMatchObject({ status: 403 })
})

// A GIF of 4 MB stays while a PNG of 2 MB goes, so the limit depends on the format too. The third
// picture has only 1 MB but 25 million pixels, and goes for that.
test('pictures above the limit of their scene are left out', async () => {
  const gif = picked('舞.GIF', 4, 'image/gif')
  const large = picked('景.png', 2, 'image/png')
  const wide = { ...picked('宽.gif', 1, 'image/gif'), pixels: 5000 ** 2 }
  standIn.next('media.pickImages', { tempFiles: [large, gif, wide], tempFilePaths: [large.path, gif.path, wide.path] })
  expect(await uploadCos.chooseMultImages(9)).toEqual({ tempFiles: [gif], tempFilePaths: [gif.path] })
  expect(toast).toHaveBeenCalledWith('添加失败，图片尺寸过大', { ms: 2500 })

  // With nothing left the call rejects instead of resolving with empty lists.
  standIn.next('media.pickImages', { tempFiles: [large], tempFilePaths: [large.path] })
  await expect(uploadCos.chooseMultImages()).rejects.toMatchObject({ errMsg: '添加失败，图片尺寸过大' })
  standIn.next('media.pickImages', { tempFiles: [large], tempFilePaths: [large.path] })
  expect((await uploadCos.chooseMultImages(1, ['album'], 'post')).tempFiles).toEqual([large])
})

// Sizes are in MB. When compression fails or hangs, the original is still used at 4 MB but refused
// at 7 MB. The 0.9 MB video skips compression, and its 15.04 seconds still pass.
test.each([
  [{ duration: 30, size: 1 }, undefined, { type: 'duration' }],
  [{ duration: 9, size: 12 }, undefined, { type: 'size' }],
  [{ duration: 15.04, size: 0.9 }, undefined, { compressed: false, skipCompress: true }],
  [
    { duration: 9, size: 4 },
    { tempFilePath: 'small', size: MB },
    { tempFilePath: 'small', compressed: true, duration: 9 },
  ],
  [{ duration: 9, size: 4 }, { errMsg: 'compressVideo:fail' }, { compressed: false, compressFailed: true }],
  [{ duration: 9, size: 7 }, { errMsg: 'compressVideo:fail' }, { type: 'compress_fail' }],
  [{ duration: 9, size: 4 }, 'never', { compressed: false, compressTimeout: true }],
  [{ duration: 9, size: 7 }, 'never', { type: 'timeout' }],
])('a video of %j, compressed to %j', async ({ duration, size }, compression, expected) => {
  vi.useFakeTimers()
  standIn.next('media.pickVideo', { tempFilePath: 'picked', size: size * MB, duration, width: 1, height: 1 })
  if (compression) standIn.next('media.compressVideo', compression)
  // Turning the refusal into a value lets one table cover both outcomes, and handles the rejection
  // before the clock moves.
  const done = uploadCos.chooseVideo().catch(refusal => refusal)
  // The async variant lets promises continue between timers, which the wait for a compression that
  // never ends depends on.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await done).toMatchObject(expected)
})

test.each([
  [{ size: 6 * MB }, '文件不能大于5M（当前6.00M）'],
  [{ size: 6 * MB, compressed: true }, '视频压缩后仍超过5M限制（当前6.00M），请选择更小的视频'],
  [{ size: MB, duration: 20 }, '视频时长不能超过15秒'],
])('a post video of %j is refused', async (chooseRes, text) => {
  // A limit left in storage could change the numbers expected below.
  storage.remove('videoLimit')
  const done = uploadCos.uploadCosFromChooseSingle({ chooseRes, path: 'planet/post/video' })
  await expect(done).rejects.toBe(text)
})

test('several files go up at once, each into its task; lists that do not match start nothing', async () => {
  const files = [picked('a.png', 1, 'image/png'), picked('b.gif', 1, 'image/gif')]
  const chooseRes = { tempFiles: files, tempFilePaths: files.map(file => file.path) }
  // Two files against one task: the mismatch is found before the first transfer.
  await expect(uploadCos.uploadCosFromChooseMulti({ chooseRes, uploadTasks: [{}] })).rejects.toBe('参数传递不合规范')
  expect(upload).not.toHaveBeenCalled()

  const uploadTasks = [{ uploading: true }, { uploading: true }]
  const addresses = await uploadCos.uploadCosFromChooseMulti({ chooseRes, uploadTasks })
  expect(addresses.map(address => address.split('.').at(-1))).toEqual(['png', 'gif'])
  // The caller's task objects are changed in place, in the order of the files.
  expect(uploadTasks).toEqual(addresses.map(url => ({ url, uploading: false })))
})

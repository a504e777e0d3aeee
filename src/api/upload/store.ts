import { $const } from '@/base/constants'
import { ekuCommon } from '@/base/eku-common'
import { uniqueId } from '@/base/random-ids'
import { HostError } from '@/host/error'
import { readFile } from '@/host/files'
import { http } from '@/host/http'
import { call } from '../module'
import { systemRows } from '../operations/system'
import { fileExtensions } from './extensions'
import { MB, uploadLimit } from './limits'
import { signCosPostPolicy } from './policy'

/** Owned by the caller: the upload writes the percentage into one and is cancelled by setting the other. */
export interface Holders {
  progressHolder?: { value: number }
  abortHolder?: { value: boolean }
}

export interface Upload extends Holders {
  tempFilepath: string
  /** Tells the kind of file where the path doesn't. */
  filename?: string
  /** The folder of the object store. */
  path?: string
  /** Limits the size. */
  scene?: string
}

const contentTypes: Record<string, string> = {
  'image/jpeg': 'jpg',
  'video/quicktime': 'mov',
  'audio/mp4': 'm4a',
}

/** Paths of picked files have no extension in a browser: the content's type then tells it. */
export function extensionOf(name: string, contentType = '') {
  const known = [name.split('.').at(-1)!.toLowerCase(), contentTypes[contentType] ?? contentType.split('/')[1] ?? '']
  return known.find(extension => fileExtensions.includes(extension)) ?? 'png'
}

/** What the device has kept of a message or a post has lost its type: what moves or sounds tells it by how it begins. */
async function typeOf(file: Blob) {
  const start = file.type ? '' : await file.slice(0, 12).text()
  if (start.startsWith('\x1aE')) return 'video/webm'
  if (start.startsWith('GIF8')) return 'image/gif'
  return /^.{4}ftyp(?!hei|mif|msf|avi)/s.test(start) ? 'video/mp4' : file.type
}

/** What an iPhone user is told instead of the page's own text. */
function explain(error: unknown) {
  if (!ekuCommon.isIos() || !(error instanceof HostError) || error.cancelled) return error
  const message = error.errMsg.includes('no such file')
    ? 'iOS文件路径无效或文件不存在'
    : error.errMsg.includes('timeout')
      ? 'iOS网络请求被中断，可能是网络不稳定'
      : 'iOS网络连接失败，请检查网络设置'
  return Object.assign(error, { message })
}

const LOOK_EVERY = 100

async function postFileToCos(
  url: string,
  file: string,
  form: Record<string, string>,
  { progressHolder, abortHolder }: Holders,
) {
  const abort = new AbortController()
  const cancelIfAsked = () => {
    if (!abortHolder?.value) return
    abortHolder.value = false
    abort.abort()
  }
  const onProgress = (percent: number) => {
    if (progressHolder) progressHolder.value = percent
    cancelIfAsked()
  }
  cancelIfAsked()
  const looking = setInterval(cancelIfAsked, LOOK_EVERY) // an upload that stands still tells no progress
  const answer = await http
    .upload({ url, path: file, name: 'file', form, onProgress, signal: abort.signal })
    .catch(error => Promise.reject(explain(error)))
    .finally(() => clearInterval(looking))
  if (answer.status !== 200 && answer.status !== 204) throw answer
}

/** Puts one local file into the object store and gives its public address. */
export async function uploadCosTempFilePath({
  tempFilepath,
  filename,
  path = 'temp',
  scene,
  ...holders
}: Upload): Promise<string> {
  if (!tempFilepath) throw new Error('文件路径不能为空')
  const file = await readFile(tempFilepath).catch(() => null)
  const limit = scene && uploadLimit(scene)
  if (limit && file && file.size > limit * MB) {
    const size = (file.size / MB).toFixed(2)
    throw new Error(`上传图片过大（${size}MB），限制${limit.toFixed(1)}MB，请调整后再试`)
  }

  const { data: credentials } = await call(systemRows.getUploadToken)
  const stage = $const.env === 'prod' ? 'prod' : 'test'
  const extension = extensionOf(filename || tempFilepath, file ? await typeOf(file) : undefined)
  const key = `${stage}/${path}/${uniqueId('file_')}.${extension}`
  const form = signCosPostPolicy(credentials, key)
  const { bucket, region } = credentials
  const store = $const.objectStoreDomain
    ? `https://${bucket}.cos.${region}.${$const.objectStoreDomain}`
    : $const.mediaUrl
  await postFileToCos(store, tempFilepath, form, holders)
  return `${$const.mediaUrl}/${key}`
}

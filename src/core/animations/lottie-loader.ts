import { $const } from '@/base/constants'
import { isWebAddress } from '@/base/picture-address'
import { files } from '@/host/files'
import { mediaFileCache } from '../media-cache/media-file-cache'
import { TaskQueue } from '../media-cache/task-queue'
import { lottiePreloadGroups } from './animation-names'
import { repairScales, type AnimationDocument } from './repair-scales'

const ATTEMPTS = 2

/** Every document that was asked for, by its path, for the life of the process; failed ones are forgotten. */
const documents = new Map<string, Promise<AnimationDocument>>()

const pathOf = (name: string) => (name.startsWith('static/') ? name : `static/lottie/${name}`)

/** Gifts and bonds come from the operator's content host, the rest with the app. */
function sourceOf(path: string) {
  const [, group, file] = /\/(gift|bond)\/(?:.*\/)?([^/]+)$/.exec(path) ?? []
  return group ? `${$const.contentUrl}/app/${group}/${file}` : `_www/${path}`
}

/** Texts that were read ahead, by file: they are parsed when the animation is first asked for. */
const texts = new Map<string, string>()

async function parseFile(path: string) {
  const text = texts.get(path) ?? (await files.read(path))
  texts.delete(path)
  const document = JSON.parse(text) as AnimationDocument
  if (typeof document?.v !== 'string') throw new Error('Not an animation')
  return repairScales(document)
}

const fileOf = (source: string) => source.split('/').at(-1)

/** Where the file lies on the device. */
async function fetchFile(source: string) {
  const path = await mediaFileCache.get(source)
  if (isWebAddress(path)) throw new Error(`OSS 动画下载失败：${fileOf(source)}`)
  return path
}

async function read(documentPath: string) {
  const source = sourceOf(documentPath)
  for (let attempt = 1; ; attempt++) {
    const path = await fetchFile(source)
    try {
      return await parseFile(path)
    } catch (cause) {
      if (attempt === ATTEMPTS || path === source) throw new Error(`OSS 动画 JSON 无效：${fileOf(source)}`, { cause })
      await mediaFileCache.invalidate(source)
    }
  }
}

/** The animation of that name in "static/lottie/", such as "gift/bouquet.json", or of a path that begins so. */
export function loadLottieAnimation(name: string) {
  const path = pathOf(name)
  const document = documents.get(path) ?? read(path)
  if (!documents.has(path)) {
    documents.set(path, document)
    document.catch(() => documents.delete(path))
  }
  return document
}

export interface AnimationData {
  data: AnimationDocument
  /** How the drawing fits its box: "xMidYMid slice". */
  preserveAspectRatio?: string
  renderer?: 'svg' | 'canvas'
  excludeLayerNames?: string[]
}

/** What `c-lottie-animation` plays. */
export async function loadLottieAnimationData(name: string, preserveAspectRatio?: string): Promise<AnimationData> {
  const data = await loadLottieAnimation(name)
  return preserveAspectRatio ? { data, preserveAspectRatio } : { data }
}

async function preload(prioritizeNewUser: boolean) {
  const groups = lottiePreloadGroups(prioritizeNewUser)
  const failedFiles: { fileName: string; error: unknown }[] = []
  let loadedCount = 0
  for (const { concurrency, animations } of groups) {
    const queue = new TaskQueue(concurrency)
    const load = async (fileName: string) => {
      try {
        if (!documents.has(pathOf(fileName))) {
          const path = await fetchFile(sourceOf(pathOf(fileName)))
          texts.set(path, await files.read(path))
        }
        loadedCount++
      } catch (error) {
        failedFiles.push({ fileName, error })
      }
    }
    await Promise.all(animations.map(fileName => queue.push(() => load(fileName))))
  }
  return { loadedCount, totalCount: groups.flatMap(group => group.animations).length, failedFiles }
}

let preloading: ReturnType<typeof preload> | undefined

/** Reads every known animation ahead of its first use, once in the life of the process. Never rejects. */
export const preloadLottieAnimations = ({ prioritizeNewUser = false } = {}) =>
  (preloading ??= preload(prioritizeNewUser))

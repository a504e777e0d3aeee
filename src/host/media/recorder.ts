import { HostError } from '../error'
import { temporary } from '../files/temporary'

interface RecorderOptions {
  /** The recording ends by itself after this time (ms). */
  duration: number
  sampleRate: number
  format: 'aac'
}

export interface Recording {
  tempFilePath: string
  /** ms */
  duration: number
  fileSize: number
}

// AAC plays on every phone; a browser that cannot write it uses its own format, which the file's type names.
const FORMATS = ['audio/mp4;codecs=mp4a.40.2', 'audio/webm;codecs=opus']

interface Session {
  stop(): void
  result: Promise<Recording>
}

let current: Session | undefined

async function openMicrophone(sampleRate: number) {
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: { sampleRate } })
  } catch (error) {
    const denied = (error as Error).name === 'NotAllowedError'
    throw denied
      ? new HostError('startRecord:fail no permission', { denied: true })
      : new HostError(`startRecord:fail ${(error as Error).message}`)
  }
}

async function record(sampleRate: number, limit: number, stopped: Promise<void>): Promise<Recording> {
  const sound = await openMicrophone(sampleRate)
  const mimeType = FORMATS.find(format => MediaRecorder.isTypeSupported(format))
  const recording = new MediaRecorder(sound, { mimeType })
  const parts: Blob[] = []
  const ended = new Promise((resolve, reject) => {
    recording.ondataavailable = ({ data }) => parts.push(data)
    recording.onstop = resolve
    recording.onerror = () => reject(new HostError('stopRecord:fail interrupted'))
  })
  const start = performance.now()
  const timer = setTimeout(() => recording.stop(), limit)
  try {
    recording.start()
    void stopped.then(() => recording.state !== 'inactive' && recording.stop())
    await ended
  } finally {
    clearTimeout(timer)
    sound.getTracks().forEach(track => track.stop())
  }
  const file = new Blob(parts, { type: recording.mimeType.split(';')[0] })
  return { tempFilePath: temporary.add(file), duration: performance.now() - start, fileSize: file.size }
}

/** One recording at a time. */
export const recorder = {
  /** A refused microphone shows at `stop`. */
  start({ duration, sampleRate }: RecorderOptions) {
    recorder.drop()
    let stop = () => {}
    const stopped = new Promise<void>(resolve => (stop = resolve))
    const result = record(sampleRate, duration, stopped)
    result.catch(() => {})
    current = { stop, result }
  },

  /** Answers also when the limit has already ended the recording. */
  async stop(): Promise<Recording> {
    const session = current
    current = undefined
    if (!session) throw new HostError('stopRecord:fail not recording')
    session.stop()
    return session.result
  },

  /** Ends a recording that nobody wants any more. */
  drop() {
    if (!current) return
    recorder.stop().then(
      ({ tempFilePath }) => temporary.remove(tempFilePath),
      () => {},
    )
  },
}

import { onBeforeUnmount, ref } from 'vue'
import { ekuCommon } from '@/base/eku-common'
import { timeoutOrReject } from '@/base/timing'
import { openAppSettings } from '@/host/app'
import { permission, player, recorder, type Recording } from '@/host/media'
import { modal, toast } from '@/host/notices'
import { onHide } from '@/host/pages'
import { storage } from '@/host/storage'
import { LONGEST_VOICE } from '@/messages/kinds/talk'

const PERMISSION_KEY = 'audioPermission'
const PERMISSION_WAIT = 500
const STOP_WAIT = 5000
const SHORTEST = 2 // s
const TICK = 250
const CANCEL_DISTANCE = 80 // px
// The recorder's own limit only guards against a stop that never comes.
const SETTINGS = { duration: 63_000, sampleRate: 44_100, format: 'aac' } as const

async function explainRefusal() {
  if (ekuCommon.isIos()) {
    const content = '需要访问您的麦克风权限才能使用语音功能，请在系统设置中开启相关权限'
    return modal({ title: '权限提示', content, showCancel: false, confirmText: '我知道了' })
  }
  const content = '请在设置中开启录音权限(如已开启则可忽略)'
  const opens = await modal({ title: '需要录音权限', content, confirmText: '去设置', cancelText: '取消/忽略' })
  if (opens) openAppSettings()
}

/** The right may have been taken back in the system's settings since. */
const isStillGranted = async () =>
  storage.get(PERMISSION_KEY) === true && (await permission.state('microphone')) !== 'denied'

/** Goes on while the system asks the user, so that a late grant counts for the next press. */
async function needPermission() {
  if (await isStillGranted()) return
  const isGranted = await permission.request('microphone')
  if (isGranted) return storage.set(PERMISSION_KEY, true)
  void explainRefusal()
  throw new Error('microphone refused')
}

interface Options {
  /** Why nothing may be sent; empty when it may. */
  refusal: () => string
  onRecorded: (recording: Recording, seconds: number) => void
}

/** Records while a finger is down; moving it up takes the recording back. */
export function useVoiceRecording({ refusal, onRecorded }: Options) {
  const isRecording = ref(false)
  const willCancel = ref(false)
  const seconds = ref(0)
  let press: { y: number } | undefined
  let startedAt = 0
  let timer: ReturnType<typeof setInterval> | undefined

  /** By the clock: on a busy phone the ticks come late. */
  const countSeconds = () => (seconds.value = Math.floor((performance.now() - startedAt) / 1000))

  async function start(y: number) {
    if (refusal()) return toast(refusal())
    const mine = (press = { y })
    try {
      await timeoutOrReject({ fn: needPermission, timeout: PERMISSION_WAIT })
    } catch {
      return
    }
    if (press !== mine) return // released meanwhile
    isRecording.value = true
    willCancel.value = false
    seconds.value = 0
    startedAt = performance.now()
    player.stop() // it would be recorded
    recorder.start(SETTINGS)
    timer = setInterval(() => {
      if (countSeconds() >= LONGEST_VOICE) void stop(true)
    }, TICK)
  }

  function move(y: number) {
    if (press) willCancel.value = press.y - y > CANCEL_DISTANCE
  }

  /** Answers whether a recording was under way. */
  function end() {
    const wasRecording = isRecording.value
    press = undefined
    isRecording.value = false
    clearInterval(timer)
    return wasRecording
  }

  async function stop(isLimitReached = false) {
    if (!end()) return
    const length = Math.min(countSeconds(), LONGEST_VOICE)
    if (!isLimitReached && willCancel.value) return recorder.drop()
    if (length < SHORTEST) {
      recorder.drop()
      return toast('说话时间太短', { icon: 'error' })
    }
    try {
      const recording = await timeoutOrReject({ fn: recorder.stop, timeout: STOP_WAIT })
      if (isLimitReached && !(await modal({ title: '确认通知', content: '录音已达时间上限，是否发送？' }))) return
      onRecorded(recording, length)
    } catch {
      storage.set(PERMISSION_KEY, false)
      toast('录音失败，请检查麦克风权限')
    }
  }

  function drop() {
    if (end()) recorder.drop()
  }
  onHide(drop)
  onBeforeUnmount(drop)

  return { isRecording, willCancel, seconds, start, move, stop: () => stop() }
}

import { onPhone } from '../shell'

export type Right = 'camera' | 'album' | 'microphone' | 'notifications'
export type RightState = 'undetermined' | 'denied' | 'granted'

const STATES = { prompt: 'undetermined', denied: 'denied', granted: 'granted' } as const

async function askForDevice(wanted: MediaStreamConstraints) {
  const stream = await navigator.mediaDevices.getUserMedia(wanted)
  stream.getTracks().forEach(track => track.stop())
  return true
}

async function ask(right: Right): Promise<boolean> {
  if (right === 'album') return true
  if (right === 'notifications') return (await Notification.requestPermission()) === 'granted'
  return askForDevice(right === 'camera' ? { video: true } : { audio: true })
}

/** What the user allows. A browser asks for no right to the album: its own dialog hands over the chosen files. */
export const permission = {
  state: (right: Right) =>
    onPhone('permission.state', [right], async () => {
      if (right === 'album') return 'granted'
      try {
        return STATES[(await navigator.permissions.query({ name: right as PermissionName })).state]
      } catch {
        return 'undetermined' // this browser does not tell
      }
    }),

  /** Waits for the user as long as it takes. */
  request: (right: Right) => onPhone('permission.request', [right], () => ask(right).catch(() => false)),
}

import { tellPhone } from './shell'

/** The crash reporter. A browser writes to its console instead. */
export const crash = {
  init: (settings: { appId: string; debug?: boolean; userId?: string; channel?: string; version?: string }) =>
    tellPhone('crash.init', [settings]),
  setUserId: (id: string) => tellPhone('crash.setUserId', [id], () => console.info('[crash] user', id)),
  setUserSceneTag: (tag: number) => tellPhone('crash.setUserSceneTag', [tag], () => console.info('[crash] scene', tag)),
  postException: (error: { message: string; stack: string; type: string }) =>
    tellPhone('crash.postException', [error], () => console.error('[crash]', error)),
}

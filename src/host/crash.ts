/** The crash reporter. A browser writes to its console instead. */
export const crash = {
  init(_settings: { appId: string; debug?: boolean; userId?: string; channel?: string; version?: string }) {},
  setUserId: (id: string) => console.info('[crash] user', id),
  setUserSceneTag: (tag: number | string) => console.info('[crash] scene', tag),
  postException: (error: unknown) => console.error('[crash]', error),
}

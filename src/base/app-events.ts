/**
 * Arguments of every app-wide event, by its name. Who adds an event adds its line here.
 * Names without a line of their own still work; their arguments are untyped.
 */
export interface AppEvents {
  NO_LOGIN: []
  NO_SUPPORT_VISIT: []
  NO_NETWORK_TIP: []
  /** The start-up has completed. */
  APP_LOADED: []
  STARTUP_NO_NETWORK: []
  STARTUP_NO_NETWORK_DONE: []
  DONE_VISITOR_LOGIN: [{ fromUrl: string; routeType: string }]
  DONE_NON_VISITOR_LOGIN: [{ fromUrl: string; routeType: string }]
  DONE_ACCEPT_ADD_FRIEND: [{ onSyncComplete?: (succeeded: boolean) => void }?]
  DONE_BLACK_LIST_CHANGED: []
  FRIEND_DELETE: [{ meId: string; peerId: string }]
  TIM_CONVERSATION_LIST_UPDATED: [{ c2cSids?: string[]; groupIds?: string[]; needGroupAPI?: boolean }?]
  [name: string]: any[]
}

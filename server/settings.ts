import { existsSync } from 'node:fs'
import { stageOf } from '@/base/stages'

// The files that the app's build reads, in its order: what is set already stays.
const mode = process.env.NODE_ENV === 'development' ? 'development' : 'production'
for (const name of [`.env.${mode}.local`, `.env.${mode}`, '.env.local', '.env']) {
  if (existsSync(name)) process.loadEnvFile(name)
}
const environment = process.env

/** What an operator can change, in `.env` files or the environment. The build of the app reads the `VITE_` ones too. */
export const settings = {
  port: Number(environment.PORT || 5180),
  /** The SQLite file that holds everything the services know. */
  dataFile: environment.DATA_FILE || 'data/local.db',
  /** Where uploaded pictures and videos lie. */
  mediaFolder: environment.MEDIA_FOLDER || 'data/media',
  /** Where the app reads them. */
  mediaUrl: (environment.VITE_MEDIA_URL || '/media').replace(/\/+$/, ''),
  /** Outside "prod" a login code is also returned to the app, which fills it in. */
  env: stageOf(environment.VITE_ENV),
  /** Salt of the request signature; the app signs with the same. */
  signKey: environment.VITE_SIGN_KEY || 'local-signing-salt.',
  appId: environment.VITE_APP_ID || 'yunqiyu',
  /** Signs what may be uploaded. */
  objectStoreSecret: environment.OBJECT_STORE_SECRET || 'local-object-store-secret',
  /** Signs the accounts' way into the messaging service. */
  messagingSecret: environment.MESSAGING_SECRET || 'local-messaging-secret',
  /** How long such a signature lives, in hours. */
  messagingHours: Number(environment.MESSAGING_HOURS || 24 * 7),
  /** So many seconds pictures and characters wait until they count as approved. */
  reviewSeconds: Number(environment.REVIEW_SECONDS || 60),
  /** Other origins at which the app lies, as in a phone package. */
  appOrigins: (environment.APP_ORIGINS ?? '').split(/[ ,]+/).filter(Boolean),
  /** How new accounts are led in: by an opening with a play, or by pages to fill in and a chat. */
  firstRun: environment.FIRST_RUN === 'chat' ? ('chat' as 'play' | 'chat') : 'play',
  /** So many questions a day the assistant answers each account; 0: as many as there are. */
  assistantRounds: Number(environment.ASSISTANT_ROUNDS || 30),
  /** For how many days new accounts have tasks of their own. */
  newcomerDays: environment.NEWCOMER_DAYS === '3' ? (3 as 3 | 7) : 7,
}

export type Settings = typeof settings

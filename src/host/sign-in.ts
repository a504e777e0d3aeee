import { HostError } from './error'
import { actionSheet } from './notices'
import { onPhone, shell, tellPhone } from './shell'
import { hasLocalServices, isScripted } from './stand-in'

export type SignInProvider = 'weixin' | 'qq' | 'apple'

/** WeChat gives a code that the back end exchanges; the others give their token themselves. */
export type SignInAnswer = { code: string } | { accessToken: string; openId: string }

const PROVIDERS = { weixin: '微信', qq: 'QQ', apple: 'Apple' } satisfies Record<SignInProvider, string>

async function askForIdentity(id: SignInProvider): Promise<SignInAnswer> {
  if (!hasLocalServices) throw new HostError('login:fail not available in a browser')
  await actionSheet([`同意用${PROVIDERS[id]}登录`]).catch(() => {
    throw new HostError('login:fail cancel', { cancelled: true })
  })
  return id === 'weixin' ? { code: 'stand-in-weixin' } : { accessToken: `stand-in-${id}`, openId: `stand-in-${id}` }
}

/** Accounts of other makers. A browser plays them with one fixed identity each. */
export const signIn = {
  providers: () =>
    onPhone('signIn.providers', [], () => {
      const ids = hasLocalServices ? (Object.keys(PROVIDERS) as SignInProvider[]) : []
      return ids.map(id => ({ id, installed: true }))
    }),

  /** WeChat's codes -1001, -1002 and -8 mean that it is not installed. */
  login: (id: SignInProvider) => onPhone('signIn.login', [id], () => askForIdentity(id)),

  logout: (id: SignInProvider) => onPhone('signIn.logout', [id], () => {}),
}

/** Login by the number of the phone's own card, which the carrier confirms. No browser can. */
export const oneTap = {
  get available() {
    return isScripted('oneTap.token') || shell.offers('oneTap.token')
  },

  prepare: (appId: string) => tellPhone('oneTap.prepare', [appId]),

  /** `look`: texts, pictures and links of the carrier's page. Any end but a token rejects, "其他号码登录" too. */
  token: (look: Record<string, unknown>) =>
    onPhone('oneTap.token', [look], () => {
      throw new HostError('oneTap:fail not available in a browser')
    }),
}

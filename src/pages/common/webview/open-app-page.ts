import { isForDevelopers, LOGIN_PAGE } from '@/core/routes'
import { relaunchOnLogin } from '@/core/sign-out'
import { fromOutside, routeOf } from '@/host/page-stack'
import { pages, type Kind } from '@/host/pages'
import { addQuery } from '@/host/query'

interface Target {
  url?: unknown
  params?: unknown
  type?: unknown
}

const kinds: unknown[] = ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'] satisfies Kind[]

/** Leads on to a page of the app, if it is one for users. */
export function openAppPage({ url, params, type }: Target, usual: Kind) {
  const route = typeof url === 'string' && routeOf(url)
  if (!route || isForDevelopers(route.path)) return
  const kind = kinds.includes(type) ? (type as Kind) : usual
  void pages.go(kind, fromOutside(addQuery(url as string, params && typeof params === 'object' ? { ...params } : {})))
}

export const openLogin = () => pages.stack().at(-1)?.route === LOGIN_PAGE || relaunchOnLogin()

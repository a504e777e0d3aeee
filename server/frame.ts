import type { Context } from 'hono'
import { checkSignature, isPlainPath, SEALED_FIELD, SIGNATURE_HEADER, unseal } from '@/api/wire'
import { ResultCode } from '@/base/enums'
import { accountOfToken, type Account } from './accounts/accounts'
import { Refusal } from './handler'
import type { Call, Route } from './handler'
import { checkSaid } from './moderation/moderation'
import { once } from './once'
import { actingOf, ownActing } from './rights'
import { routes } from './routes'
import type { World } from './world'

/** Nobody has built the operation yet. The app rejects the call without a word to the user. */
const NOT_BUILT = 1404

/** What is wrong with a write that anybody could have made. */
export const NEVER_ASKED = 'went through a handler that never asked who calls'

const keyOf = (verb: string, path: string) => `${verb} /${path.replace(/^\/|\?.*$/g, '')}`
function tableOf(routes: Route[]) {
  const table = new Map<string, Route & { acting: ReturnType<typeof actingOf> }>()
  for (const route of routes) {
    const key = keyOf(route.row.verb, route.row.path)
    if (table.has(key)) throw new Error(`Two handlers answer ${key}`)
    table.set(key, { ...route, acting: actingOf(route.row) })
  }
  return table
}

async function parametersOf(context: Context, world: World, token: string) {
  const { signKey, appId } = world.settings
  const time = checkSignature(context.req.header(SIGNATURE_HEADER) ?? '', signKey, appId, token)
  if (!time) throw new Refusal('签名错误', ResultCode.ERR_AUTH)
  const sent = context.req.method === 'GET' ? context.req.query() : await context.req.json()
  if (isPlainPath(context.req.path)) return sent as Record<string, unknown>
  try {
    // Keys written into the path's own query travel beside the sealed ones.
    const { [SEALED_FIELD]: sealed, ...plain } = { ...context.req.query(), ...sent }
    return { ...plain, ...unseal(sealed, time, appId) }
  } catch {
    throw new Refusal('参数错误', ResultCode.ERR_AUTH)
  }
}

interface Caller {
  token: string
  account: Account | null
  /** Those of the account's roles in whose name the operation acts. */
  roles: string[]
}

/** `looked`: the handler has asked who calls. */
function callOf(world: World, { token, account, roles }: Caller) {
  const state = { added: {} as Record<string, unknown>, looked: false }
  const call: Call = {
    ...world,
    token,
    caller: account,
    get account() {
      state.looked = true
      if (!account) throw new Refusal('请先登录', ResultCode.NO_LOGIN)
      return account
    },
    get roleIds() {
      void call.account
      return roles
    },
    get roleId() {
      const [id] = call.roleIds
      if (!id) throw new Refusal('您没有权限', ResultCode.NO_AUTHC)
      return id
    },
    addToReply: (name, value) => void (state.added[name] = value),
  }
  return { call, state }
}

export function createFrame(world: World, answered = routes) {
  const routeTable = tableOf(answered)
  const notBuilt = new Set<string>()

  async function reply(context: Context) {
    const key = keyOf(context.req.method, context.req.path)
    const token = context.req.header('Authorization') ?? ''
    const args = await parametersOf(context, world, token)
    const route = routeTable.get(key)
    if (!route) {
      if (!notBuilt.has(key)) world.log(`No handler answers ${key}`)
      notBuilt.add(key)
      throw new Refusal('', NOT_BUILT)
    }
    const { row, acting, handle } = route
    const account = accountOfToken(world.database, token)
    const isGuarded = row.verb === 'POST' && !row.options.open
    if ((isGuarded || row.path.includes('/secure/')) && !account) throw new Refusal('请先登录', ResultCode.NO_LOGIN)
    if (row.path.includes('/secure/') && account?.isVisit) throw new Refusal('请先登录', ResultCode.NO_SUPPORT_VISIT)
    const { own: roles, isGood } = ownActing(world.database, account?.id ?? '', acting, args)
    if (isGuarded && !isGood) throw new Refusal('您没有权限', ResultCode.NO_AUTHC)
    if (account) {
      const speakers = roles.length ? roles : [account.currentRoleId ?? '']
      const said = acting.says.map(key => args[key])
      checkSaid(world, account, speakers, said)
    }
    // Elsewhere a foreign role counts as none, so that no handler takes it for the caller's.
    if (!isGood) for (const key of acting.keys) args[key] = ''

    const { call, state } = callOf(world, { token, account, roles })
    try {
      const data = (await (row.happensOnce ? once(route, args, call) : handle(args, call))) ?? null
      return { code: ResultCode.SUCCESS, message: '', data, ...state.added }
    } finally {
      // Said when it is too late to refuse: `test-device.ts` makes a failure of it.
      if (isGuarded && !state.looked) {
        world.log(`${key} ${NEVER_ASKED} (account, roleId, own, groupFor). May anybody? Mark its row open`)
      }
    }
  }

  return async (context: Context) => {
    try {
      return context.json(await reply(context))
    } catch (error) {
      if (error instanceof Refusal) {
        return context.json({ code: error.code, message: error.message, data: error.data })
      }
      world.log(`${context.req.method} ${context.req.path} failed: ${error instanceof Error ? error.stack : error}`)
      return context.json({ code: ResultCode.ERROR, message: '请求发生错误', data: null })
    }
  }
}

import { copyFileSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll } from 'vitest'
import type { Operation, Reply } from '@/api/operation'
import { loginRows } from '@/api/operations/login'
import { MINUTE } from '@/base/durations'
import { ResultCode } from '@/base/enums'
import { createServices, type Options } from './app'
import { ADDRESS, CARELESS } from './handler'
import { callOf } from './test-call'

/** What the worlds of a file of tests keep. */
const folder = mkdtempSync(join(tmpdir(), 'worlds-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))
const newFolder = () => mkdtempSync(join(folder, 'world-'))

/** To fill a world takes longer than most tests: the others are copies of the first one, while that is new. */
const first = { file: join(folder, 'first.db'), filledAt: 0 }
const STAYS_NEW = MINUTE

function createFilled(options: Options) {
  const dataFile = join(newFolder(), 'world.db')
  const isNew = Math.abs(Date.now() - first.filledAt) < STAYS_NEW
  if (isNew) copyFileSync(first.file, dataFile)
  const services = createServices({ ...options, dataFile })
  if (!isNew) {
    rmSync(first.file, { force: true })
    services.world.database.run('vacuum into ?', first.file)
    first.filledAt = Date.now()
  }
  return services
}

/** For tests: services with a world of their own, and devices that talk to them as the app does. */
export function createTestWorld(options: Options = {}) {
  const lines: string[] = []
  const create = options.dataFile ? createServices : createFilled
  const services = create({ mediaFolder: newFolder(), log: line => lines.push(line), ...options })
  const { signKey, appId } = services.world.settings

  /** `address`: what a proxy in front would tell of it. */
  const device = (token = '', address = '') => ({
    async call<Data = any>(
      row: Operation<any, Data>,
      args: Record<string, unknown> = {},
      salt = signKey,
    ): Promise<Reply<Data> & Record<string, any>> {
      const { address: path, headers, ...rest } = callOf(row, args, { signKey: salt, appId, token })
      const from = address && { [ADDRESS]: address }
      const reply = await services.http.request(path, { ...rest, headers: { ...headers, ...from } })
      const answer = await reply.json()
      // A fault of the services is none of the answers that a test may expect.
      const fault = lines.findLast(line => line.includes(CARELESS))
      if (fault || answer.code === ResultCode.ERROR) throw new Error(fault ?? lines.at(-1))
      // Who is shown no price in a test agrees to any.
      const isAsked = answer.code === ResultCode.PRICE_CHANGED && !row.priceKeys.some(key => key in args)
      if (!isAsked) return answer
      const { price, currencyType } = answer.data
      const agreed = Object.fromEntries(row.priceKeys.map((key, index) => [key, [price, currencyType][index]]))
      return device(token, address).call(row, { ...args, ...agreed }, salt)
    },
  })

  /** A device on which the owner of this number has logged in: the one before is signed out. */
  async function logIn(phone: string) {
    const { data: msgId, smsCode: code } = await device().call(loginRows.requestPhoneCode, { phone, codeType: 'login' })
    const { data } = await device().call(loginRows.loginWithPhoneCode, { phone, codeType: 'login', code, msgId })
    return { ...device(data.userAuth), userId: data.userId! }
  }

  return { ...services, lines, device, logIn }
}

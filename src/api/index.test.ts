import { expect, it, vi } from 'vitest'
import { request } from './http-client'
import { commonApi, userApi } from './index'

vi.mock('./http-client', () => ({ request: vi.fn() }))

const paths = () => vi.mocked(request).mock.calls.map(([, path]) => path)

it('has at once what a start waits for, and carries out an earlier call of any other operation as soon as it is there', async () => {
  void commonApi.getLatestVersion({ appType: 1 })
  expect(paths()).toEqual(['/v1/appUpgrade/version'])
  await userApi.queryUserRoleIds()
  void userApi.queryUserRoleIds()
  expect(paths().slice(1)).toEqual(Array(2).fill('/v1/userRole/myUserRoleIds'))
})

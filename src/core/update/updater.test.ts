import { beforeEach, expect, it, vi } from 'vitest'
import type { AppVersion } from '@/api/records/account'
import { app } from '@/host/app'
import { files } from '@/host/files'
import { http } from '@/host/http'
import * as notices from '@/host/notices'
import { packages } from '@/host/packages'
import { isDue } from './find-update'
import * as check from './package-check'
import { fetchUpdate, installUpdate, offerUpdate, updater } from './updater'

const release = { version: '2.1.0', isWgt: 1, downloadUrl: 'https://x/2.1.0.wgt', forceUpdate: 0 } as AppVersion
const download = vi.spyOn(http, 'download')
const isGenuine = vi.spyOn(check, 'isGenuine')
const install = vi.spyOn(packages, 'install')
const remove = vi.spyOn(files, 'remove').mockResolvedValue(undefined as never)
const restart = vi.spyOn(app, 'restart').mockReturnValue()
const toast = vi.spyOn(notices, 'toast').mockReturnValue()

beforeEach(() => {
  vi.clearAllMocks()
  download.mockResolvedValue({ status: 200, path: '' })
  isGenuine.mockResolvedValue(true)
  install.mockResolvedValue()
  offerUpdate({ version: '' })
  offerUpdate(release)
})

it('fetches a package once and installs it once, however often the button is tapped', async () => {
  await Promise.all([fetchUpdate(), fetchUpdate()])
  expect([download.mock.calls.length, updater.isDownloadComplete]).toEqual([1, true])
  await Promise.all([installUpdate(), installUpdate()])
  expect([install.mock.calls.length, restart.mock.calls.length]).toEqual([1, 1])
})

it.each([
  ['a missing package', () => download.mockResolvedValue({ status: 404, path: '' }), '下载失败，请重试'],
  ['a broken connection', () => download.mockRejectedValue({}), '下载失败，请重试'],
  ['a package of somebody else', () => isGenuine.mockResolvedValue(false), '安装失败'],
])('tells of %s, keeps none of it and offers it again', async (_, fail, text) => {
  fail()
  await fetchUpdate()
  if (updater.isDownloadComplete) {
    await installUpdate()
    expect(remove).toHaveBeenCalled()
  }
  expect(toast.mock.calls).toEqual([[text]])
  expect(updater).toMatchObject({ isDownloading: false, isDownloadComplete: false })
  expect(install).not.toHaveBeenCalled()
})

it('keeps a package that could not be installed', async () => {
  install.mockRejectedValue({})
  await fetchUpdate()
  await installUpdate()
  expect(toast.mock.calls).toEqual([['安装失败']])
  expect([updater.isDownloadComplete, restart.mock.calls.length]).toEqual([true, 0])
})

it('speaks of an optional version once a day, of a forced one always, and installs no older package for a newer one', async () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 22, 12) })
  offerUpdate(release)
  await fetchUpdate()
  expect([isDue(release), isDue({ ...release, forceUpdate: 1 })]).toEqual([false, true])
  vi.setSystemTime(new Date(2026, 11, 23, 0, 1))
  expect(isDue(release)).toBe(true)
  offerUpdate({ ...release, version: '2.2.0' })
  expect(updater.isDownloadComplete).toBe(false)
  vi.useRealTimers()
})

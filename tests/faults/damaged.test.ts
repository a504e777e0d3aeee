import { expect, test } from 'vitest'
import { goHome, logIn, pageInFront } from '../browser'
import { useWorld } from './kit'

const { newPhone } = useWorld()

test('a database that is damaged while in use is filled again at once', async () => {
  const app = newPhone()
  await logIn(await app.open('#/pages/common/login?force=1'), '13800000001')
  await pageInFront(app.page, 'pages/chat/chat-home').getByRole('heading', { name: '约翰·华生' }).waitFor()
  await app.close() // everything lies in the one file from here on

  const home = pageInFront(await app.open('#/pages/chat/chat-home'), 'pages/chat/chat-home')
  const names = async () => (await home.getByRole('heading', { level: 3 }).allTextContents()).sort()
  await home.getByRole('heading', { name: '约翰·华生' }).waitFor()
  const before = await names()
  expect(before.length).toBeGreaterThan(5)
  app.damageDatabase()
  await home.getByRole('heading', { name: '约翰·华生' }).click()
  await goHome(app.page)
  await home.getByRole('heading', { name: '孙悟空' }).click()
  await pageInFront(app.page, 'pages/chat/chat-c2c').getByText('数到后来').waitFor()
  await goHome(app.page)
  await expect.poll(names).toEqual(expect.arrayContaining(before))
})

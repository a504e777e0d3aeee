import { startServices } from './app'
import { settings } from './settings'

try {
  const { address } = await startServices()
  console.log(`云栖屿: ${address}\nTwo phones side by side: ${address}/phones`)
} catch (error) {
  const taken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE'
  console.error(taken ? `Port ${settings.port} is taken. Set another PORT in the file .env, then start again.` : error)
  process.exit(1)
}

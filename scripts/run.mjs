// The commands of package.json. Only Node's own modules here: it runs before anything is installed.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { delimiter, dirname, join } from 'node:path'

const root = join(dirname(new URL(import.meta.url).pathname), '..')
process.chdir(root)
const [command, ...rest] = process.argv.slice(2)

function run(program, args, { optional = false, env = process.env } = {}) {
  const { status } = spawnSync(program, args, { stdio: 'inherit', shell: process.platform === 'win32', env })
  if (status !== 0 && !optional) process.exit(status ?? 1)
  return status === 0
}

/** Calls `make` only when the content of the inputs has changed since the last time. */
function fresh(stamp, inputs, make) {
  const hash = createHash('sha256').update(process.version + process.platform + process.arch)
  const add = path => {
    if (!existsSync(path)) return
    if (statSync(path).isDirectory()) for (const name of readdirSync(path).sort()) add(join(path, name))
    else hash.update(path).update(readFileSync(path))
  }
  inputs.forEach(add)
  const digest = hash.digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === digest) return
  make()
  mkdirSync(dirname(stamp), { recursive: true })
  writeFileSync(stamp, digest)
}

const install = () =>
  fresh('node_modules/.installed', ['package-lock.json'], () =>
    run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']),
  )

const build = () =>
  fresh('dist/.built', ['src', 'server', 'public', 'vite', 'index.html', 'vite.config.ts', 'package-lock.json'], () => {
    // The test runner names itself here, and the app would ship with its developer's warnings.
    const env = { ...process.env, NODE_ENV: 'production' }
    run('npx', ['vite', 'build', '--logLevel', 'warn'], { env })
    run('npx', ['vite', 'build', '--logLevel', 'warn', '--ssr', 'server/main.ts', '--outDir', 'dist-server'], { env })
  })

/** Browser tests use a Chromium that is there, else Debian's package, else the test tool's own download. */
function findBrowser() {
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const folders = (process.env.PATH ?? '').split(delimiter)
  const found = () => process.env.CHROMIUM || folders.some(folder => names.some(name => existsSync(join(folder, name))))
  if (found()) return
  if (existsSync('/usr/bin/apt-get') && process.getuid?.() === 0) {
    run('apt-get', ['update', '-qq'], { optional: true })
    run('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk'], { optional: true })
  }
  if (!found()) run('npx', ['playwright-core', 'install', 'chromium-headless-shell'])
}

const commands = {
  build,
  start() {
    install()
    build()
    run('node', ['--enable-source-maps', 'dist-server/main.js', ...rest])
  },
  dev() {
    install()
    run('npx', ['vite', ...rest])
  },
  test() {
    install()
    findBrowser()
    run('npx', ['eslint', '--max-warnings', '0', '.'])
    run('npx', ['vue-tsc', '--noEmit'])
    run('node', ['art/check-pictures.mjs'])
    build()
    run('node', ['scripts/test.mjs', ...rest])
  },
  bench() {
    install()
    findBrowser()
    build()
    run('npx', ['vitest', 'run', '--project', 'bench', ...rest])
  },
  art() {
    run('npm', ['--prefix', 'art', 'install', '--no-audit', '--no-fund', '--loglevel=error'])
    run('npm', ['--prefix', 'art', 'run', 'build'])
  },
}

if (!commands[command]) {
  console.error(`Unknown command. There are: ${Object.keys(commands).join(', ')}`)
  process.exit(2)
}
commands[command]()

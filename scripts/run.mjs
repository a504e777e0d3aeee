// The commands of package.json. Only Node's own modules here: it runs before anything is installed.
import { spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { LOCAL_APP } from '../server/local-build.mjs'
import { findBrowser } from './find-browser.mjs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || minor < { 20: 19, 22: 13 }[major]) {
  console.error(`Node ${process.versions.node} is too old. Node 20.19, 22.13 or anything newer will do.`)
  process.exit(1)
}

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
const [command, ...rest] = process.argv.slice(2)

function run(program, args, { optional = false, ...options } = {}) {
  const { status } = spawnSync(program, args, { stdio: 'inherit', ...options })
  if (status !== 0 && !optional) process.exit(status ?? 1)
}

/** An installed tool, by its script: without a shell between, arguments arrive as they are on every system. */
const tool = (script, args, options) => run(process.execPath, [`node_modules/${script}`, ...args], options)
const vite = (args, options) => tool('vite/bin/vite.js', args, options)
/** On Windows npm is a script of the shell. */
const npm = args => run(`npm ${args} --no-audit --no-fund --loglevel=error`, [], { shell: true })

const packagesIn = lock => (existsSync(lock) ? JSON.parse(readFileSync(lock, 'utf8')).packages : {})
const fitsHere = ({ os = [process.platform], cpu = [process.arch] }) =>
  os.includes(process.platform) && cpu.includes(process.arch)

/** npm's own record tells what is there, whoever installed it. */
function isInstalled() {
  const { '': _app, ...wanted } = packagesIn('package-lock.json')
  const present = packagesIn('node_modules/.package-lock.json')
  return (
    Object.entries(wanted).every(([path, { optional, version }]) => optional || present[path]?.version === version) &&
    Object.values(present).every(fitsHere)
  )
}

const install = () => isInstalled() || npm('ci')

const SETTINGS = ['.env', '.env.local', '.env.production', '.env.production.local']
const SOURCES = ['src', 'server', 'public', 'vite', 'index.html', 'vite.config.ts', 'package-lock.json', ...SETTINGS]
const LOCAL_SERVER = 'dist-local/server'
const STAMP = 'dist-local/.built'

/** Also of the settings that the environment brings. */
function digestOf(paths) {
  const hash = createHash('sha256')
  for (const name of Object.keys(process.env).sort()) {
    if (name.startsWith('VITE_')) hash.update(`${name}=${process.env[name]}\n`)
  }
  const add = path => {
    if (!existsSync(path)) return
    if (statSync(path).isDirectory()) for (const name of readdirSync(path).sort()) add(join(path, name))
    else hash.update(path).update(readFileSync(path))
  }
  paths.forEach(add)
  return hash.digest('hex')
}

/** The test runner names itself in `NODE_ENV`, and the app would ship with its developer's warnings. */
const build = (...args) =>
  vite(['build', '--logLevel', 'warn', ...args], { env: { ...process.env, NODE_ENV: 'production' } })

/** Builds the app and its local services for this machine, when something has changed since the last time. */
function buildLocal() {
  const digest = digestOf(SOURCES)
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === digest) return
  build('--outDir', LOCAL_APP)
  build('--outDir', LOCAL_SERVER, '--ssr', 'server/main.ts')
  writeFileSync(STAMP, digest)
}

/** Browser tests use a Chromium that is there, else Debian's package, else the test tool's own download. */
function installBrowser() {
  if (findBrowser()) return
  if (existsSync('/usr/bin/apt-get') && process.getuid?.() === 0) {
    run('apt-get', ['update', '-qq'], { optional: true })
    run('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk'], { optional: true })
  }
  if (!findBrowser()) tool('playwright-core/cli.js', ['install', 'chromium-headless-shell'])
}

function measure(project) {
  install()
  installBrowser()
  buildLocal()
  tool('vitest/vitest.mjs', ['run', '--project', project, '--disable-console-intercept=true', ...rest])
}

const LINTING = [
  '--max-warnings=0',
  '--cache',
  '--cache-strategy=content',
  '--cache-location=node_modules/.cache/eslint',
]
const linter = paths => ['node_modules/eslint/bin/eslint.js', ...LINTING, ...paths]
const typeChecker = ['node_modules/vue-tsc/bin/vue-tsc.js', '--noEmit']
const node = args => run(process.execPath, args)

/** Runs beside others, since tests leave some processors idle. The first that fails ends them all. */
function runBeside(args) {
  const child = spawn(process.execPath, args, { stdio: 'inherit' })
  process.once('exit', () => child.kill())
  return new Promise(done => child.once('exit', status => (status === 0 ? done() : process.exit(status ?? 1))))
}

const commands = {
  async build() {
    install()
    build()
    const { tellBuild } = await import('./tell-build.mjs')
    tellBuild()
  },
  'build-local'() {
    install()
    buildLocal()
  },
  async start() {
    install()
    buildLocal()
    process.setSourceMapsEnabled(true)
    await import(`../${LOCAL_SERVER}/main.js`)
  },
  dev() {
    install()
    vite(rest)
  },
  async test() {
    install()
    installBrowser()
    const checks = [linter(['.']), typeChecker, ['art/check-pictures.mjs']].map(runBeside)
    buildLocal()
    await Promise.all([...checks, runBeside(['scripts/test.mjs', ...rest])])
  },
  lint() {
    install()
    node(linter(rest.length ? rest : ['.']))
  },
  'type-check'() {
    install()
    node(typeChecker)
  },
  format() {
    install()
    tool('prettier/bin/prettier.cjs', ['--write', '--log-level', 'warn', ...(rest.length ? rest : ['.'])])
  },
  trace() {
    if (!existsSync('node_modules/typescript')) install()
    run(process.execPath, ['scripts/trace.mjs', ...rest])
  },
  async 'native-styles'() {
    install()
    const { runnerImport } = await import('vite')
    const { module } = await runnerImport('./src/styles/native/table.ts')
    module.writeTables('dist-native')
  },
  endure: () => measure('endure'),
  bench: () => measure('bench'),
  art() {
    npm('install --prefix art')
    npm('run build --prefix art')
  },
}

if (!commands[command]) {
  console.error(`Unknown command. There are: ${Object.keys(commands).join(', ')}`)
  process.exit(2)
}
await commands[command]()

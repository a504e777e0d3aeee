/*
 * Runs the operators' scripts as child processes and checks what they print, write and return as
 * exit status. Tests that need files make a temporary folder and remove it when they finish, so
 * the project's own build results stay untouched. The functions that the scripts share with the
 * services, such as `sourcePlace` and `missingSettings`, are also called directly.
 */
import { spawnSync } from 'node:child_process'
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, resolve } from 'node:path'
import { transformWithOxc } from 'vite'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { LOCAL_APP } from '../server/local-build.mjs'
import { sourcePlace } from '../server/system/source-place.mjs'
import { missingSettings } from './tell-build.mjs'

afterEach(() => void vi.unstubAllEnvs())

it('leads from error reports to file, line and function', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'maps-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // One of the two places where `trace.mjs` looks, from its working directory, when no folder is
  // named.
  const maps = join(folder, `${LOCAL_APP}-maps`)
  mkdirSync(maps, { recursive: true })
  /** What a report or a place leads to by the maps of a folder, or of the last build. */
  const trace = (input: string, ...maps: string[]) =>
    spawnSync(process.execPath, [resolve('scripts/trace.mjs'), '-', ...maps], { cwd: folder, input, encoding: 'utf8' })
  const source = `interface Chat { name: string }
export const chats = {
  open: (all: Chat[]) =>
    all.map(chat => chat.name.trim()),
}
`
  const { code, map } = await transformWithOxc(source, 'src/chats.ts', { sourcemap: true })
  // The temporary folder has no `src/chats.ts`, so the map has to carry the text in which the
  // function's name is looked up.
  writeFileSync(join(maps, 'chats-1.js.map'), JSON.stringify({ ...map, sourcesContent: [source] }))
  const lines = code.split('\n')
  const line = lines.findIndex(text => text.includes('trim'))
  // Indexes count from 0 and places from 1, hence both additions. The second place has no map.
  const stack = `assets/chats-1.js:${line + 1}:${lines[line]!.indexOf('trim') + 1}\nassets/gone.js:1:2`
  const report = JSON.stringify({ type: 'TypeError', message: '', stack, page: 'pages/chat/chat-home', version: '1.2' })
  const told = `TypeError (pages/chat/chat-home, version 1.2)
  src/chats.ts:4:31 in open
  assets/gone.js:1:2 (no source known)
`
  expect(trace(report, maps).stdout).toBe(told)
  // Two records are not one JSON value, so the script reads line by line; the empty last line
  // names no place and prints nothing. No folder is given here, which tries the default one.
  expect(trace(`${report}\n${report}\n`).stdout).toBe(told + told)
  // Beside a place with a map, this one is merely marked as unknown; alone, it leaves no folder to
  // read from, and the script fails.
  expect(trace('assets/gone.js:1:2', maps)).toMatchObject({
    status: 1,
    stderr: expect.stringContaining('no map of gone.js'),
  })

  // To read a map takes long: the services, which anybody can send reports, do it once.
  const found = sourcePlace(stack, maps)
  expect(found).toMatchObject({ file: 'src/chats.ts' })
  // With the maps gone, only a remembered answer can equal the first.
  rmSync(maps, { recursive: true })
  expect(sourcePlace(stack, maps)).toEqual(found)
})

it('writes what is deployed when it is asked to, and never otherwise', () => {
  const folder = mkdtempSync(join(tmpdir(), 'commands-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const files = {
    'node_modules/vite/bin/vite.js': `
      const { mkdirSync, writeFileSync } = require('node:fs')
      const [, folder = 'dist'] = process.argv.join().match(/--outDir,([^,]+)/) ?? []
      mkdirSync(folder, { recursive: true })
      writeFileSync(folder + '/main.js', '// ' + process.env.VITE_ENV)`,
    'node_modules/vite/index.js': 'exports.loadEnv = () => ({})',
    ...Object.fromEntries(
      ['eslint/bin/eslint.js', 'vue-tsc/bin/vue-tsc.js', 'vitest/vitest.mjs'].map(tool => [`node_modules/${tool}`, '']),
    ),
    'art/check-pictures.mjs': '',
    'scripts/test.mjs': '',
    '.env.example': '',
  }
  // The copy comes first, so that the empty `scripts/test.mjs` then replaces the real one, which
  // would start the whole test run.
  for (const path of ['scripts', 'server/local-build.mjs']) cpSync(path, join(folder, path), { recursive: true })
  for (const [path, text] of Object.entries(files)) {
    mkdirSync(dirname(join(folder, path)), { recursive: true })
    writeFileSync(join(folder, path), text)
  }
  const run = (command: string, VITE_ENV: string) => {
    const env = { ...process.env, VITE_ENV, CHROMIUM: 'any' }
    const { status, stderr } = spawnSync(process.execPath, ['scripts/run.mjs', command], { cwd: folder, env })
    // Compared together, so that a failure shows the command and what it complained of.
    expect([command, status, String(stderr)]).toEqual([command, 0, ''])
    return readFileSync(join(folder, 'dist/main.js'), 'utf8')
  }
  expect(run('build', 'prod')).toBe('// prod')
  // These build into `dist-local`, so `dist` keeps `prod` although they run with `dev`.
  for (const command of ['start', 'test', 'bench', 'endure']) expect(run(command, 'dev')).toBe('// prod')
  expect(run('build', 'pre')).toBe('// pre')
})

it('neither builds nor serves for a stage that it does not know, which would pass for development', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'stage-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // Reaches the child process, which inherits this environment, and the import below, which is
  // dynamic so that it comes after this line.
  vi.stubEnv('VITE_ENV', 'production')
  const build = ['node_modules/vite/bin/vite.js', 'build', '--outDir', join(folder, 'app')]
  const { status, stderr } = spawnSync(process.execPath, build, { encoding: 'utf8' })
  const reason = 'VITE_ENV is "production", and can be dev, test, pre, prod'
  expect([status, stderr]).toEqual([1, expect.stringContaining(reason)])
  await expect(import('../server/settings')).rejects.toThrow(reason)
})

it('names the settings that nobody has given, or that are still those of the example', () => {
  // `VITE_A` is empty under addresses: `host`. `VITE_B` and `VITE_D` have values of their own.
  // `VITE_C` still equals the example: `local`. `VITE_E` is empty elsewhere: `none`. `PORT` lacks
  // the prefix and is passed over.
  const example = '# --- addresses\nVITE_A=\nVITE_B=\n# --- services\nPORT=1\nVITE_C=1\nVITE_D=2\nVITE_E=\n'
  expect(missingSettings(example, { VITE_B: 'https://b.example', VITE_C: '1', VITE_D: '3' })).toEqual({
    local: ['VITE_C'],
    host: ['VITE_A'],
    none: ['VITE_E'],
  })
})

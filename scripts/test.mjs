// Runs every test and ends with one plain line that counts them.
import { startVitest } from 'vitest/node'

const vitest = await startVitest('test', process.argv.slice(2), {
  run: true,
  watch: false,
  project: ['unit', 'browser'],
})
const tests = vitest.state.getTestModules().flatMap(module => [...module.children.allTests()])
const count = state => tests.filter(test => test.result().state === state).length
const failed = count('failed')
const brokenFiles = vitest.state.getTestModules().filter(module => module.state() === 'failed').length
await vitest.close()
console.log(`${count('passed')} passed, ${failed || brokenFiles} failed, ${count('skipped')} skipped`)
process.exit(failed || brokenFiles || vitest.state.getUnhandledErrors().length ? 1 : 0)

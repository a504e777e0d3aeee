// Runs every test and ends with one plain line that counts them.
import { parseCLI, startVitest } from 'vitest/node'

const { filter, options } = parseCLI(['vitest', 'run', ...process.argv.slice(2)])
const vitest = await startVitest('test', filter, { project: ['unit', 'browser'], ...options, run: true, watch: false })
const files = vitest.state.getTestModules()
const tests = files.flatMap(file => [...file.children.allTests()])
const count = state => tests.filter(test => test.result().state === state).length
// A file that can't be loaded fails without a test of its own; no test at all is a failure too.
const failed =
  count('failed') ||
  files.filter(file => file.state() === 'failed').length ||
  vitest.state.getUnhandledErrors().length ||
  Number(!tests.length)
await vitest.close()
console.log(`${count('passed')} passed, ${failed} failed, ${count('skipped')} skipped`)
process.exit(failed ? 1 : 0)

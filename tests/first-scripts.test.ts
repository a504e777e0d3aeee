import { expect, test } from 'vitest'
import { firstScripts, MOST_FIRST_SCRIPTS } from './first-scripts'

test(`the scripts that every start waits for weigh less than ${MOST_FIRST_SCRIPTS} kB`, () => {
  expect(firstScripts()).toBeLessThan(MOST_FIRST_SCRIPTS)
})

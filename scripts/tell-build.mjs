import { readFileSync } from 'node:fs'
import { loadEnv } from 'vite'

/** What becomes of a setting that nobody has given a value of their own. */
const ENDS = {
  local: 'Not set, so local values stand in for them',
  host: "Empty, so these are looked for at the app's own address",
  none: 'Empty, so the app does without',
}

/** The settings of `.env.example` that are missing, by what becomes of them. */
export function missingSettings(example, given) {
  const missing = { local: [], host: [], none: [] }
  for (const section of example.split('# --- ')) {
    const empty = section.startsWith('addresses') ? 'host' : 'none'
    for (const [, name, local] of section.matchAll(/^(VITE_\w+)=(.*)$/gm)) {
      if ([undefined, '', local].includes(given[name])) missing[local ? 'local' : empty].push(name)
    }
  }
  return missing
}

/** The end of a build: where its result lies, and what may still be missing. */
export function tellBuild() {
  const missing = missingSettings(readFileSync('.env.example', 'utf8'), loadEnv('production', '.', 'VITE_'))
  console.log('The app lies in dist/, for the root of its host; README.md tells the rest under "Deploy".')
  console.log('dist-maps/ leads from its error reports to the source (npm run trace): keep it, and serve it to nobody.')
  for (const [end, names] of Object.entries(missing)) {
    if (names.length) console.log(`${ENDS[end]}: ${names.join(' ')}`)
  }
  if (Object.values(missing).flat().length) console.log('.env.example tells what each setting is for.')
}

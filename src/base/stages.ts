const stages = ['dev', 'test', 'pre', 'prod'] as const

/** What the setting `VITE_ENV` names. One that nobody knows would pass for development, with all that is open there. */
export function stageOf(setting?: string) {
  const stage = stages.find(name => name === (setting || 'dev'))
  if (!stage) throw new Error(`VITE_ENV is "${setting}", and can be ${stages.join(', ')}`)
  return stage
}

const stages = ['dev', 'test', 'pre', 'prod'] as const

/** What the setting `VITE_ENV` names. A misspelt one fails, or it would open the debugging pages to everybody. */
export function stageOf(setting?: string) {
  const stage = stages.find(name => name === (setting || 'dev'))
  if (!stage) throw new Error(`VITE_ENV is "${setting}", and can be ${stages.join(', ')}`)
  return stage
}

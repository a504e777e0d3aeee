import type { Route } from './handler'

/** What a subject answers: every file of its folder whose name ends in "handlers" exports nothing else. */
const files = import.meta.glob<Record<string, Route[]>>('./*/*handlers.ts', { eager: true })

/** Every operation that the local back end answers. */
export const routes = Object.values(files).flatMap(file => Object.values(file).flat())

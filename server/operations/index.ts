import type { Route } from '../handler'

/** Every operation that the local back end answers. */
export const routes: Route[] = []

import { createQueue } from '@/base/queue'

/** What the messaging service tells is stored in the order of its arrival: a revoke must not overtake its message. */
export const inOrder = createQueue()

import { throttle } from '@/base/timing'

/** A tap that asks the back end for something. When that fails the user has been told, and everything stays as it was. */
export const attempt = (act: () => unknown, window?: number) =>
  throttle(() => {
    const work = async () => act()
    work().catch(error => console.warn('A tap had no effect', error))
  }, window)

import dayjs from 'dayjs'

type Time = string | number | Date

/** 2025-3-7: the once-a-day keys in storage. */
export const getDayStr = (time: Time = Date.now()) => dayjs(time).format('YYYY-M-D')

/** 2025-03-07 */
export const paddedDay = (time: Time = Date.now()) => dayjs(time).format('YYYY-MM-DD')

/** 2025-03-07 14:05:09 */
export const genTimeStr = (time: Time = Date.now()) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')

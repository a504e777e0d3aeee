/** "2024-05-01 08:30:00", the time in China. */
export const dateText = (time: number) => new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

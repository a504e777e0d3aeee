const MANY = 10_000

/** Of likes and comments: "12345" reads "1.2万". */
export const scriptCount = (count = 0) => (count < MANY ? String(count) : `${(count / MANY).toFixed(1)}万`)

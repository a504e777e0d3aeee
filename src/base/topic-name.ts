/** What a topic is called that somebody has typed, perhaps with the sign that stands in front of it. */
export const topicName = (typed: string) => typed.replace(/^[#＃\s]+/, '').trimEnd()

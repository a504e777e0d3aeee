const HIGHEST = 60

/** Experience needed in all to reach a level: 30 for the second, then 30 more for each than for the one before. */
export const experienceFor = (level: number) => 15 * level * (level - 1)

export const levelAt = (experience: number) =>
  Math.min(HIGHEST, Math.floor((1 + Math.sqrt(1 + (4 * experience) / 15)) / 2))

/** How many groups an account may have made when this is the level of its highest role. */
export const groupLimit = (level: number) => (level < 2 ? 0 : 1 + Math.floor(level / 5))

const rights = (level: number) => (level < 2 ? '发帖、聊天、加好友' : `可创建${groupLimit(level)}个群聊`)

export const levels = Array.from({ length: HIGHEST }, (_, index) => ({
  level: index + 1,
  experience: experienceFor(index + 1),
  description: rights(index + 1),
}))

const HIGHEST = 60

/** Experience needed in all to reach a level: 30 for the second, then 30 more for each than for the one before. */
export const experienceFor = (level: number) => 15 * level * (level - 1)

export const levelAt = (experience: number) =>
  Math.min(HIGHEST, Math.floor((1 + Math.sqrt(1 + (4 * experience) / 15)) / 2))

/** How many groups an account may have made when this is the level of its highest role. */
export const groupLimit = (level: number) => (level < 2 ? 0 : 1 + Math.floor(level / 5))

/** What a group may hold when this is the level of its owner's highest role. */
export const groupSize = (level: number) => ({
  members: Math.min(2000, 100 * Math.max(1, Math.floor(level / 2))),
  admins: 5 + Math.floor(level / 10),
})

function rights(level: number) {
  if (level < 2) return '发帖、聊天、加好友'
  const { members, admins } = groupSize(level)
  return `可建${groupLimit(level)}个群，每群${members}人、${admins}位管理`
}

export const levels = Array.from({ length: HIGHEST }, (_, index) => ({
  level: index + 1,
  experience: experienceFor(index + 1),
  description: rights(index + 1),
}))

/** What the role of a home is to the viewer. */
export const RoleHomeViewType = { MINE: 0, FRIEND: 1, STRANGER: 2, MY_OTHER_ROLE: 3 } as const
export type RoleHomeViewType = (typeof RoleHomeViewType)[keyof typeof RoleHomeViewType]

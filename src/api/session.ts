/**
 * What the API modules need of the signed-in user. The stores lie above this layer and connect themselves
 * here when they are made.
 */
export interface Session {
  userId(): string
  /** The current role's id, empty while there is none. */
  roleId(): string
  /** The id of the role inside the account record. */
  accountRoleId(): string
}

export const session: Session = { userId: () => '', roleId: () => '', accountRoleId: () => '' }

export const connectSession = (live: Session) => void Object.assign(session, live)

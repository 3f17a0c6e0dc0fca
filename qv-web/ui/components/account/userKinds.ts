import type { UserType } from 'qv-core/graphql/generated/schemaTypes'

// Kinds are written out here: the enumerations are large, and this stands on a visitor's first page.

interface Person {
  type?: UserType | null
}

/** A guest, who plays or chats without an account. */
export const isEphemeralUser = (user: Person | null | undefined) => user?.type === 'ephemeral'

/** A guest who talks may make the account his own. Who plays may be a child: his hero stays with a guardian. */
export const mayClaimAccount = (user: (Person & { profile?: { simple?: object | null } | null }) | null | undefined) =>
  isEphemeralUser(user) && !user?.profile?.simple

/** An account that belongs to a guardian. */
export const isChild = (user: Person | null | undefined) => user?.type === 'child'

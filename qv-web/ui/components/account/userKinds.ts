import type { UserType } from 'qv-core/graphql/generated/schemaTypes'

// Kinds are written out here: the enumerations are large, and this stands on a visitor's first page.

interface Person {
  type?: UserType | null
}

/** A guest, who plays or chats without an account. */
export const isEphemeralUser = (user: Person | null | undefined) => user?.type === 'ephemeral'

/** An account that belongs to a guardian. */
export const isChild = (user: Person | null | undefined) => user?.type === 'child'

/** Who plays may be a child: only its own people are shown what it writes. */
export const isHero = (user: (Person & { profile?: { simple?: object | null } | null }) | null | undefined) =>
  isChild(user) || (isEphemeralUser(user) && Boolean(user?.profile?.simple))

/** A guest who talks may make the account his own. A hero stays with a guardian. */
export const canClaimAccount = (user: Parameters<typeof isHero>[0]) => isEphemeralUser(user) && !isHero(user)

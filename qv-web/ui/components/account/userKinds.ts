import type { UserType } from 'qv-core/graphql/generated/schemaTypes'

// The types are written as strings because the generated enumerations are large and visitors load this on their first page.

interface Person {
  type?: UserType | null
}

/** A guest, who plays or chats without an account. */
export const isEphemeralUser = (user: Person | null | undefined) => user?.type === 'ephemeral'

/** An account that belongs to a guardian. */
export const isChild = (user: Person | null | undefined) => user?.type === 'child'

/** A child, or a guest of the quest edition, who may be one. Only people connected to them see what they write. */
export const isHero = (user: (Person & { profile?: { simple?: object | null } | null }) | null | undefined) =>
  isChild(user) || (isEphemeralUser(user) && Boolean(user?.profile?.simple))

/** Guests who chat can turn their temporary account into a permanent one. A hero stays with their guardian. */
export const canClaimAccount = (user: Parameters<typeof isHero>[0]) => isEphemeralUser(user) && !isHero(user)

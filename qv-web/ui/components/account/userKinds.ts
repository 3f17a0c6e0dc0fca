import type { UserType } from 'qv-core/graphql/generated/schemaTypes'

// Kinds are written out here: the enumerations are large, and this stands on a visitor's first page.

type Person = { type?: UserType | null } | null | undefined

/** A guest, who plays or chats without an account. */
export const isEphemeralUser = (user: Person) => user?.type === 'ephemeral'

/** An account that belongs to a guardian. */
export const isChild = (user: Person) => user?.type === 'child'

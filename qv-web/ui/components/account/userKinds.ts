import { UserType } from 'qv-core/graphql/generated/schemaTypes'

type Person = { type?: UserType | null } | null | undefined

/** A guest, who plays or chats without an account. */
export const isEphemeralUser = (user: Person) => user?.type === UserType.Ephemeral

/** An account that belongs to a guardian. */
export const isChild = (user: Person) => user?.type === UserType.Child

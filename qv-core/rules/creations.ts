// Server and client must agree on which creations a quest has: its last section unlocks when all of them are finished.

interface CardLike {
  url?: string | null
  title?: string | null
  type?: string | null
  creationItems?: { levels?: readonly unknown[] | null } | null
}

/**
 * Whether a card is a creation that is complete enough for a quest. Its levels match those of a course; their pictures may still be
 * missing.
 */
export const isCreation = ({ url, title, type, creationItems }: CardLike) =>
  Boolean(type === 'creation' && url && title && creationItems?.levels)

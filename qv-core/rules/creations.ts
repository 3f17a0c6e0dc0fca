// The server and the quest's page must agree on what there is to build: the last part of a road opens when all of it is done.

interface CardLike {
  url?: string | null
  title?: string | null
  type?: string | null
  creationItems?: { levels?: readonly unknown[] | null } | null
}

/** Whether a card can be built on a quest: it grows with the levels of a course. Pictures can still be missing. */
export const isCreation = ({ url, title, type, creationItems }: CardLike) =>
  Boolean(type === 'creation' && url && title && creationItems?.levels)

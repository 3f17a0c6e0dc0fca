// The server and the quest's page must agree on what there is to build: the last part of a road opens when all of it is done.

interface CardLike {
  url?: string | null
  title?: string | null
  type?: string | null
  media?: { icon?: string | null; thumb?: string | null } | null
  creationItems?: { levels?: readonly ({ image?: string | null } | null | undefined)[] | null } | null
}

/** Whether a card can be built on a quest: it has its pictures, and one for every level. */
export const isCreation = ({ url, title, type, media, creationItems }: CardLike) =>
  Boolean(type === 'creation' && url && title && media?.icon && media.thumb && creationItems?.levels?.every((level) => level?.image))

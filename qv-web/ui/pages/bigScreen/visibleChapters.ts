/** The chapters to show side by side. Each page moves on by one chapter. */
export function visibleChapters<Chapter>(chapters: readonly Chapter[], page: number, pageLimit: number) {
  // Chapters may be removed while the board is on screen.
  const lastPage = Math.max(0, chapters.length - pageLimit)
  const start = Math.min(page, lastPage)
  return { start, shown: chapters.slice(start, start + pageLimit), hasBack: start > 0, hasForward: start < lastPage }
}

interface BoardBook<Chapter> {
  subtype?: string | null
  children?: readonly Chapter[] | null
}

/**
 * The first chapter of a book is about the book itself, so it is skipped if there are others. In a group's own books, which have a subtype,
 * every chapter counts.
 */
export const rankedChapters = <Chapter>({ subtype, children }: BoardBook<Chapter>) =>
  (children ?? []).slice(subtype || children?.length === 1 ? 0 : 1)

/** The number of chapters to show side by side, from the URL. */
export function readPageLimit(text: string | null) {
  const limit = Number(text)
  return Number.isInteger(limit) && limit > 0 ? limit : DEFAULT_PAGE_LIMIT
}

export const DEFAULT_PAGE_LIMIT = 4

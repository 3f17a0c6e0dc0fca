/** Which chapters stand side by side: the window slides along them one by one. */
export function visibleChapters<Chapter>(chapters: readonly Chapter[], page: number, pageLimit: number) {
  // A chapter may go while the board is looked at.
  const lastPage = Math.max(0, chapters.length - pageLimit)
  const start = Math.min(page, lastPage)
  return { start, shown: chapters.slice(start, start + pageLimit), hasBack: start > 0, hasForward: start < lastPage }
}

interface BoardBook<Chapter> {
  subtype?: string | null
  children?: readonly Chapter[] | null
}

/** A book begins with a page about itself, if it goes on after that. The channels of a group all count. */
export const leadingChapters = <Chapter>({ subtype, children }: BoardBook<Chapter>) =>
  (children ?? []).slice(subtype || children?.length === 1 ? 0 : 1)

/** How many chapters stand side by side, as an address says it. */
export function readPageLimit(text: string | null) {
  const limit = Number(text)
  return Number.isInteger(limit) && limit > 0 ? limit : DEFAULT_PAGE_LIMIT
}

export const DEFAULT_PAGE_LIMIT = 4

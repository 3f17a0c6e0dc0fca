interface Neighbour {
  _id: string
  reference?: { href?: string | null } | null
}

/** Where the readers of a chapter go when it is deleted: to the next one, or from the last to the one before it. */
export function getPathAfterDeletion(chapters: readonly Neighbour[], { _id }: Neighbour): string | undefined {
  const index = chapters.findIndex((chapter) => chapter._id === _id)
  const neighbour = chapters[index + 1] ?? chapters[index - 1]
  return neighbour?.reference?.href ?? undefined
}

interface Neighbour {
  _id: string
  reference?: { href?: string | null } | null
}

/** The path to show after a chapter was deleted: the next chapter or, after the last one, the previous. */
export function getPathAfterDeletion(chapters: readonly Neighbour[], { _id }: Neighbour): string | undefined {
  const index = chapters.findIndex((chapter) => chapter._id === _id)
  const neighbour = chapters[index + 1] ?? chapters[index - 1]
  return neighbour?.reference?.href ?? undefined
}

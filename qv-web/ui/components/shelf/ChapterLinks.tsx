import { LeftNavChapterLink } from './LeftNavChapterLink'
import { type Book, type Chapter, constructUrl, pictureOfChapter } from './libraryCards'
import { useReorderCard } from './useReorderCard'

interface ChapterLinksProps {
  book: Pick<Book, 'url' | 'media'> | null | undefined
  /** Sorted by rank. */
  chapters: readonly Chapter[]
  shelfUrl?: string | null
  /** The URL name of the current chapter. */
  current?: string | null
  canReorder?: boolean | null
  onChoose?(url: string): void
}

/** Links to the chapters of a book. Editors can reorder them. */
export function ChapterLinks({ book, chapters, shelfUrl, current, canReorder, onChoose }: ChapterLinksProps) {
  const moveCardBefore = useReorderCard()
  return (
    <ol className="ln-links-list">
      {chapters.map((chapter, index) => (
        <LeftNavChapterLink
          key={chapter._id}
          item={chapter}
          number={index + 1}
          picture={pictureOfChapter(chapter, book)}
          url={constructUrl(shelfUrl, book?.url, chapter.url)}
          isSelected={chapter.url === current}
          canReorder={Boolean(canReorder)}
          insertBefore={(dragged) => moveCardBefore(dragged, chapter, chapters[index - 1])}
          onClick={() => onChoose?.(chapter.url ?? '')}
        />
      ))}
    </ol>
  )
}

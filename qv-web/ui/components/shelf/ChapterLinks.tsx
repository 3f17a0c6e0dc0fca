import { LeftNavChapterLink } from './LeftNavChapterLink'
import { type Chapter, constructUrl } from './libraryCards'
import { usePlaceCard } from './usePlaceCard'

interface ChapterLinksProps {
  /** In their order. */
  chapters: readonly Chapter[]
  shelfUrl?: string | null
  bookUrl?: string | null
  /** The address word of the chapter that is being read. */
  current?: string | null
  canReorder?: boolean | null
  onChoose?(url: string): void
}

/** The way to the chapters of a book. Editors put them in order. */
export function ChapterLinks({ chapters, shelfUrl, bookUrl, current, canReorder, onChoose }: ChapterLinksProps) {
  const placeCard = usePlaceCard()
  return (
    <ol className="ln-links-list">
      {chapters.map((chapter, index) => (
        <LeftNavChapterLink
          key={chapter._id}
          item={chapter}
          number={index + 1}
          url={constructUrl(shelfUrl, bookUrl, chapter.url)}
          isSelected={chapter.url === current}
          canReorder={Boolean(canReorder)}
          takeBefore={(dragged) => placeCard(dragged, chapter, chapters[index - 1])}
          onClick={() => onChoose?.(chapter.url ?? '')}
        />
      ))}
    </ol>
  )
}

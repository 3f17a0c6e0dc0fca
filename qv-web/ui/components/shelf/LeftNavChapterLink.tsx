import type { CSSProperties } from 'react'
import { Link } from 'react-router'
import { DragHandle } from '../../dsc/drag/DragHandle'
import { useDragRow } from '../../dsc/drag/useDragRow'
import { Avatar } from '../../dsc/image/Avatar'
import './LeftNavChapterLink.css'
import type { Chapter } from './libraryCards'

interface LeftNavChapterLinkProps {
  item: Chapter
  number: number
  picture?: string | null
  url: string
  isSelected: boolean
  canReorder: boolean
  /** Moves another chapter before this one. */
  insertBefore(chapter: Chapter): void
  onClick(): void
}

export function LeftNavChapterLink({ item, number, picture, url, isSelected, canReorder, insertBefore, onClick }: LeftNavChapterLinkProps) {
  const { row, state, handle } = useDragRow<Chapter, HTMLLIElement>(item, insertBefore)
  return (
    <li ref={row} className={`left-nav-item-link ${isSelected ? 'active' : ''}`} data-drag={state}>
      <Link
        to={url}
        aria-current={isSelected ? 'page' : undefined}
        onClick={({ ctrlKey, metaKey, shiftKey }) => {
          // With a modifier key the link opens in another tab or window.
          if (!ctrlKey && !metaKey && !shiftKey) onClick()
        }}
      >
        {picture ? (
          <Avatar picture={picture} size={36} isPerson={false} />
        ) : (
          <span className="chapter-number" style={{ '--number': number } as CSSProperties}>
            {number}
          </span>
        )}
        <span className="chapter-title" dir="auto">
          {item.title}
        </span>
      </Link>
      {canReorder && <DragHandle name={item.title} {...handle} />}
    </li>
  )
}

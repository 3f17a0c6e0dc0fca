import type { PointerEvent } from 'react'
import { Link } from 'react-router'
import { DragHandle } from '../../dsc/drag/DragHandle'
import { useDragRow } from '../../dsc/drag/useDragRow'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import { chosenPicture } from './libraryCards'
import type { RankedCard } from './rankBefore'
import type { ShelfTile } from './ShelfBrowse'

interface ShelfBrowseLinkProps {
  tile: ShelfTile
  canReorder: boolean
  /** Moves another tile's book before this one. */
  insertBefore(book: RankedCard | undefined): void
}

const TILE_WIDTH = 280

export function ShelfBrowseLink({ tile, canReorder, insertBefore }: ShelfBrowseLinkProps) {
  const { title, picture, url, onClick, menu, book } = tile
  const { row, state, startDrag, handle } = useDragRow<RankedCard | undefined, HTMLLIElement>(book, insertBefore)
  const [src, srcSet] = getBackgroundImageSet(chosenPicture(picture) ?? getDefaultCoverImage(title), TILE_WIDTH)
  const link = {
    className: 'browse-module-linkblock',
    draggable: false,
    // Touch gestures on a tile scroll the page.
    onPointerDown: (event: PointerEvent) => canReorder && event.pointerType === 'mouse' && startDrag(event),
  }
  const content = (
    <>
      <ImageSetBackground className="browse-module-picture" src={src} srcSet={srcSet} />
      <span className="browse-module-title" dir="auto">
        {title}
      </span>
    </>
  )
  return (
    <li ref={row} className="browse-module-linkblock-wrapper" data-drag={state}>
      {url ? (
        <Link {...link} to={url}>
          {content}
        </Link>
      ) : (
        <button {...link} type="button" onClick={onClick}>
          {content}
        </button>
      )}
      {(canReorder || menu) && (
        <div className="browse-module-tools">
          {canReorder && <DragHandle name={title} {...handle} />}
          {menu}
        </div>
      )}
    </li>
  )
}

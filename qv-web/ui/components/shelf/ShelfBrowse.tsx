import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import './ShelfBrowse.css'
import { sortByRank } from './libraryCards'
import type { RankedCard } from './rankBefore'
import { ShelfBrowseLink } from './ShelfBrowseLink'
import { useReorderCard } from './useReorderCard'

export interface ShelfTile {
  key: string
  title?: string | null
  picture?: string | null
  /** Where the tile leads. Without it, the tile is a button that calls `onClick`. */
  url?: string
  onClick?(): void
  menu?: ReactNode
  /** Set for books, which can be reordered. */
  book?: RankedCard
}

const INITIAL_TILES = 8

interface ShelfBrowseProps {
  items: readonly ShelfTile[]
  dragAndDropReorder?: boolean | null
}

/** Shelves, books or templates as tiles. Only the first rows are shown until the user expands them. */
export function ShelfBrowse({ items, dragAndDropReorder }: ShelfBrowseProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.shelf.ShelfBrowse' })
  const moveCardBefore = useReorderCard()
  const [{ count, isOpen }, setState] = useState({ count: items.length, isOpen: false })
  // Expand the list when an item was added, as it might be hidden otherwise.
  if (count !== items.length) setState({ count: items.length, isOpen: isOpen || items.length > count })

  const tiles = sortTiles(items)
  const isFolded = tiles.length > INITIAL_TILES && !isOpen
  const shown = isFolded ? tiles.slice(0, INITIAL_TILES) : tiles
  return (
    <div className="browse-module-container">
      <ul className="browse-module-links-container">
        {shown.map((tile, index) => (
          <ShelfBrowseLink
            key={tile.key}
            tile={tile}
            canReorder={Boolean(dragAndDropReorder && tile.book)}
            insertBefore={(dragged) => dragged && tile.book && moveCardBefore(dragged, tile.book, shown[index - 1]?.book)}
          />
        ))}
      </ul>
      {tiles.length > INITIAL_TILES && (
        <Button className="browse-link-button" variant="quiet" aria-expanded={isOpen} onClick={() => setState({ count, isOpen: !isOpen })}>
          {isOpen ? t('show_less', 'Show less') : t('show_all', { defaultValue: 'Show all {{count}}', count: tiles.length })}
        </Button>
      )}
    </div>
  )
}

function sortTiles(items: readonly ShelfTile[]) {
  const ranked = sortByRank(items.map((tile) => ({ tile, rankOrder: tile.book?.rankOrder })))
  return items.every(({ book }) => book) ? ranked.map(({ tile }) => tile) : items
}

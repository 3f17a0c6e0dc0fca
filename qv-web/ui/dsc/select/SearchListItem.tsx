import type { MouseEvent } from 'react'
import { CheckmarkIcon, MinusIcon, PlusIcon } from '../icons'
import { Avatar } from '../image/Avatar'
import { describeSearchSource, type SearchSource } from './describeSearchSource'
import './SearchListItem.css'

interface SearchListItemProps<Source extends SearchSource> {
  source: Source
  handleItem(source: Source): void
  /** The title of a record of no known kind. */
  title?: string
  /** A mark for the one chosen record, in place of the plus. */
  checkbox?: boolean
  moveItem?: Partial<SearchSource> | null
  inverted?: boolean
  useCancel?: boolean
  noBottomBorder?: boolean
}

export function SearchListItem<Source extends SearchSource>(props: SearchListItemProps<Source>) {
  const { source, handleItem, title, checkbox, moveItem, inverted, useCancel, noBottomBorder } = props
  const view = describeSearchSource(source, title)
  const isChosen = moveItem?._id === source._id
  const Mark = useCancel ? MinusIcon : PlusIcon

  function choose(event: MouseEvent) {
    event.preventDefault()
    handleItem(source)
  }

  return (
    <button
      type="button"
      className={`search-list-item ${inverted ? 'inverted' : ''} ${noBottomBorder ? 'no-border' : ''}`}
      aria-pressed={checkbox ? isChosen : undefined}
      disabled={checkbox && Boolean(moveItem?._id) && !isChosen}
      onClick={choose}
    >
      {'picture' in view && (
        <Avatar name={view.title} picture={view.picture} cover={view.cover} size={44} isPerson={source.__typename === 'User'} />
      )}
      <span className="search-list-item-text">
        <span className="search-list-item-title">
          <strong>{view.title}</strong>
          {view.book && ` in ${view.book}`}
        </span>
        {view.group && <span>from {view.group}</span>}
        {view.subLine && <small>{view.subLine}</small>}
      </span>
      {checkbox ? (
        <span className={`search-list-item-check ${isChosen ? 'checked' : ''}`}>{isChosen && <CheckmarkIcon size={14} />}</span>
      ) : (
        <Mark className="search-list-item-mark" />
      )}
    </button>
  )
}

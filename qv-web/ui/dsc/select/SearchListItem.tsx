import type { MouseEvent } from 'react'
import { CheckmarkIcon, PlusIcon } from '../icons'
import { Row, RowButton } from '../list/Row'
import { describeSearchSource, type SearchSource } from './describeSearchSource'
import './SearchListItem.css'

interface SearchListItemProps<Source extends SearchSource> {
  source: Source
  handleItem(source: Source): void
  /** The title for records of an unknown type. */
  title?: string
  /** Marks the one selected record, in place of the plus. */
  checkbox?: boolean
  moveItem?: Partial<SearchSource> | null
  inverted?: boolean
}

export function SearchListItem<Source extends SearchSource>(props: SearchListItemProps<Source>) {
  const { source, handleItem, title, checkbox, moveItem, inverted } = props
  const { picture, book, group, subLine, ...view } = describeSearchSource(source, title)
  const isChosen = moveItem?._id === source._id

  function choose(event: MouseEvent) {
    event.preventDefault()
    handleItem(source)
  }

  return (
    <Row
      className={`search-list-item ${inverted ? 'inverted' : ''}`}
      avatar={picture === undefined ? undefined : { name: view.title, picture, isPerson: source.__typename === 'User' }}
      end={
        checkbox ? (
          <span className={`search-list-item-check ${isChosen ? 'checked' : ''}`}>{isChosen && <CheckmarkIcon size={14} />}</span>
        ) : (
          <PlusIcon />
        )
      }
    >
      <RowButton aria-pressed={checkbox ? isChosen : undefined} disabled={checkbox && Boolean(moveItem?._id) && !isChosen} onClick={choose}>
        {view.title}
        {book && <span> in {book}</span>}
      </RowButton>
      {group && <small>from {group}</small>}
      {subLine && <small>{subLine}</small>}
    </Row>
  )
}

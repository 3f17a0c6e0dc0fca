import type { ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import '../../dsc/style/rowLink.css'
import './SearchRow.css'

interface SearchRowProps {
  picture: ReactNode
  /** Behind the text. */
  aside?: ReactNode
  children: ReactNode
}

/** A hit. Its text begins with a `HitLink`, which a press anywhere on the row follows. */
export const SearchRow = ({ picture, aside, children }: SearchRowProps) => (
  <div className="search-row">
    {picture}
    <div className="search-row-text">{children}</div>
    {aside}
  </div>
)

export const HitLink = (props: LinkProps) => <Link className="search-row-link row-link" dir="auto" {...props} />

/** Back on the page that it leads to, the Back button leads to the search again. */
export const FROM_SEARCH = { fromSearch: true }

export const HitDate = ({ date }: { date: string | null | undefined }) =>
  date && <time dateTime={date}>{new Date(date).toLocaleString(undefined, { dateStyle: 'medium', timeStyle: 'short' })}</time>

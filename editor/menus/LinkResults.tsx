import { DocumentIcon, PlusIcon } from 'qv-web/ui/dsc/icons'
import { useEffect, useRef } from 'react'
import type { Dictionary } from '../dictionary'

export type LinkSuggestion = { title: string; subtitle?: string; url: string }

type LinkResultsProps = {
  results: LinkSuggestion[]
  /** The title of a new document, if one can be created. */
  newTitle: string | false
  selectedIndex: number
  dictionary: Dictionary
  onHighlight: (index: number) => void
  onChoose: (index: number) => void
}

/** Suggestions for a link target: documents that were found, and a new one. */
export function LinkResults({ results, newTitle, selectedIndex, dictionary, onHighlight, onChoose }: LinkResultsProps) {
  const list = useRef<HTMLUListElement>(null)
  const rows = [...results, ...(newTitle ? [{ title: newTitle, subtitle: dictionary.createNewDoc }] : [])]

  useEffect(() => {
    const row = list.current?.children[selectedIndex] as HTMLElement | undefined
    // Scrolls only the list. `scrollIntoView` would scroll the page too.
    if (row && list.current) list.current.scrollTop = row.offsetTop - (list.current.clientHeight - row.clientHeight) / 2
  }, [selectedIndex])

  return (
    <ul ref={list} id="link-search-results">
      {rows.map(({ title, subtitle }, index) => (
        <li key={index}>
          <button
            type="button"
            className={index === selectedIndex ? 'link-result is-selected' : 'link-result'}
            onMouseDown={(event) => event.preventDefault()}
            onMouseEnter={() => onHighlight(index)}
            onClick={() => onChoose(index)}
          >
            {index < results.length ? <DocumentIcon /> : <PlusIcon />}
            <span>
              <b>{title}</b>
              {subtitle && <small>{subtitle}</small>}
            </span>
          </button>
        </li>
      ))}
    </ul>
  )
}

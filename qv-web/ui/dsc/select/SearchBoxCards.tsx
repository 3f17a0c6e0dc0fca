import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useQuery } from '@apollo/client/react'
import { ListCards } from 'qv-core/graphql/card/generated/queries'
import type { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { GetTags } from 'qv-core/graphql/tag/generated/queries'
import { ListGroups, ListUsers } from 'qv-core/graphql/user/generated/queries'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { type ChangeEvent, useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadingIndicator } from '../feedback/LoadingIndicator'
import { TextField } from '../input/TextField'
import { moveFocus } from '../menu/moveFocus'
import type { SearchSource } from './describeSearchSource'
import './SearchBoxCards.css'
import { SearchListItem } from './SearchListItem'

interface SearchResults {
  listCards?: SearchSource[] | null
  listUsers?: SearchSource[] | null
  listGroups?: SearchSource[] | null
  getTags?: { results: SearchSource[] } | null
}

const DOCUMENTS = { cards: ListCards, users: ListUsers, groups: ListGroups, tags: GetTags }

interface SearchBoxCardsProps {
  type: keyof typeof DOCUMENTS
  onSelect(record: SearchSource, filterUrl?: string): void
  filterUrl?: string
  types?: string[]
  childrenTypes?: CardPostType[]
  getChildren?: number
  /** Hides records that can't be selected. */
  isSelectable?(record: SearchSource): boolean
  disableRenderChildren?: boolean
  showEmpty?: boolean
  libraryUrl?: string
  url?: string
  handleQueryInput?(event: ChangeEvent<HTMLInputElement>): void
  /** Text set by the caller. The field adopts it each time it changes, unless it is empty. */
  controlledInput?: string
  moveItem?: Partial<SearchSource> | null
  checkbox?: boolean
  renderNoResults?: boolean
  inverted?: boolean
  fullWidth?: boolean
  placeholderText?: string
}

/** A search field with live results. A click on a result selects it. */
export function SearchBoxCards(props: SearchBoxCardsProps) {
  const { type, onSelect, filterUrl, types, controlledInput, moveItem, disableRenderChildren = false, inverted } = props
  const { t } = useTranslation()
  const placeholder = usePlaceholder(props)
  const [text, searchQuery, setText] = useDebouncedState('')

  useEffect(() => {
    if (controlledInput) setText(controlledInput)
  }, [controlledInput, setText])

  // Apollo only sends the variables that the query declares.
  const { data, previousData, loading, error } = useQuery(DOCUMENTS[type] as TypedDocumentNode<SearchResults, OperationVariables>, {
    fetchPolicy: 'no-cache',
    variables: {
      searchQuery,
      childrenLimit: props.getChildren ?? 0,
      showEmpty: props.showEmpty ?? false,
      libraryUrl: props.libraryUrl,
      url: props.url,
      types,
      skipChildren: disableRenderChildren,
      childrenTypes: props.childrenTypes,
    },
  })
  const results = data?.getTags?.results ?? data?.listGroups ?? data?.listUsers ?? data?.listCards ?? []
  const found = results.flatMap((result) => [...(disableRenderChildren ? [] : (result.children ?? [])), result])
  // A card may be found both by itself and below another one.
  const rows = [...new Map(found.map((row) => [row._id, row])).values()].filter((row) => props.isSelectable?.(row) ?? true)
  const hasText = text.trim() !== ''

  return (
    <div
      role="group"
      className={`search-box-cards ${props.fullWidth ? 'full-width' : ''}`}
      onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll<HTMLElement>('input, button:enabled')])}
    >
      <TextField
        type="search"
        className="searchfield"
        placeholder={placeholder}
        value={text}
        onChange={(typed, event) => {
          props.handleQueryInput?.(event)
          setText(typed)
        }}
      />
      {error && (
        <p className="input-validation-msg" role="alert">
          Search Error..
        </p>
      )}
      {moveItem?._id && (
        <p className="selected-results">
          {t('common:imports.qvWeb.ui.components.generic.search.searchBoxCards.title_selected', {
            defaultValue: 'Selected: {{title}}',
            title: moveItem.title,
          })}
        </p>
      )}
      {(data ?? previousData) && (
        <div className="search-box-cards-results" aria-busy={loading}>
          {hasText && (
            <h3>
              {t('common:imports.qvWeb.ui.components.generic.search.searchBoxCards.query_results', {
                defaultValue: 'Results for “{{query}}”',
                query: text,
              })}
            </h3>
          )}
          {loading && <LoadingIndicator shape="rows" />}
          {!loading &&
            rows.map((row) => (
              <SearchListItem
                key={row._id}
                source={row}
                title={row.title ?? ''}
                moveItem={moveItem}
                checkbox={props.checkbox}
                inverted={inverted}
                handleItem={(record) => onSelect(record, filterUrl)}
              />
            ))}
          {!loading && !error && hasText && rows.length === 0 && props.renderNoResults && (
            <p>{t('common:imports.qvWeb.ui.components.generic.search.searchBoxCards.no_results', 'Nothing found')}</p>
          )}
        </div>
      )}
    </div>
  )
}

function usePlaceholder({ placeholderText, types }: SearchBoxCardsProps) {
  const { t } = useTranslation()
  if (placeholderText) return placeholderText
  const kind = types?.length === 1 ? types[0] : 'card'
  if (kind === 'shelf') {
    const subscriptions = t('common:imports.qvWeb.ui.components.group.groupDashboard.subscriptions', 'Library')
    return `${t('common:global.search', 'Search')} ${subscriptions}...`
  }
  if (kind === 'chapter') {
    return t('common:imports.qvWeb.ui.components.generic.search.searchBoxCards.search_display_types', {
      defaultValue: 'Search {{_displayType}}...',
      _displayType: t('common:global.constants.cards.types.channel', 'Channel'),
    })
  }
  return kind
}

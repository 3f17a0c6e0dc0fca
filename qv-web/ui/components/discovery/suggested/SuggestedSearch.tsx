import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { PlusIcon } from '../../../dsc/icons'
import { BadgeTag } from '../../../dsc/input/BadgeTag'
import { SearchOverlayInput } from '../../../dsc/input/SearchOverlayInput'
import { Row } from '../../../dsc/list/Row'
import { CenterModalHeaderFooter } from '../../../dsc/overlay/CenterModalHeaderFooter'
import { SearchLoader } from '../../../dsc/select/SearchLoader'
import { shorten } from '../../card/cardRow'
import { ListEnd } from '../../generic/PagedList'
import { usePlainText } from '../../search/usePlainText'
import { formatSearchResult, type SuggestedEntity } from './formatSearchResult'
import './SuggestedSearch.css'
import { SUGGESTED_SEARCH_TABS, type SuggestedSearchTab, type SuggestionKind } from './suggestedSearchTabs'
import type { ChosenLink } from './suggestions'
import { useSuggestedSearch } from './useSuggestedSearch'

const ALL_TABS: SuggestedSearchTab[] = ['All', 'Channels', 'Groups', 'Profiles', 'Cards']
const DEFAULT_SUGGESTIONS: SuggestionKind[] = ['Groups', 'Channels']
const TEXT_LENGTH = 100

export interface SuggestedSearchProps {
  title: string
  addResult(entity: SuggestedEntity): void
  /** Existing choices, which aren't suggested again. */
  suggestionsFilter?: readonly ChosenLink[] | null
  /** The tabs to show; all by default. */
  filters?: SuggestedSearchTab[]
  /** The types of suggestions in the "All" tab. */
  allSuggestions?: SuggestionKind[]
}

/** Selects a group, channel, person or card in a modal, from suggestions or by a search. */
export default function SuggestedSearch(props: SuggestedSearchProps) {
  const { title, addResult, suggestionsFilter, filters = ALL_TABS, allSuggestions = DEFAULT_SUGGESTIONS } = props
  const { t } = useTranslation()
  const { tab, setTab, input, setInput, text, ...lists } = useSuggestedSearch({ filters, allSuggestions, suggestionsFilter })
  return (
    <CenterModalHeaderFooter title={title} className="suggested-search">
      <div className="suggested-search-controls">
        <SearchOverlayInput isSearchOverlayOpen value={input} onChange={setInput} placeholder="Search" />
        <div className="suggested-search-tabs">
          {filters.map((name) => {
            const { icon: Icon, text: label } = SUGGESTED_SEARCH_TABS[name]
            return <BadgeTag key={name} text={t(label)} icon={<Icon />} value={name === tab} onChange={() => setTab(name)} />
          })}
        </div>
      </div>
      {text ? <FoundResults {...lists} addResult={addResult} /> : <Suggestions {...lists.suggestions} addResult={addResult} />}
    </CenterModalHeaderFooter>
  )
}

type Lists = ReturnType<typeof useSuggestedSearch>
type Choice = Pick<SuggestedSearchProps, 'addResult'>

function Suggestions({ entities, isLoading, error, refetch, addResult }: Lists['suggestions'] & Choice) {
  const { t } = useTranslation()
  if (entities.length > 0) {
    return (
      <>
        <h4>{t('common:imports.qvWeb.ui.components.search.suggested', 'Suggested')}</h4>
        <Results entities={entities} addResult={addResult} />
      </>
    )
  }
  if (isLoading) return <LoadingIndicator />
  return error ? <LoadFailure error={error} retry={refetch} /> : <SearchLoader emptyState size={180} />
}

function FoundResults({ search, isWaiting, addResult }: Pick<Lists, 'search' | 'isWaiting'> & Choice) {
  const { hits, isLoading, error, refetch } = search
  const isSearching = isWaiting || isLoading
  const entities = hits?.map(({ entity }) => entity) ?? []
  if (error && !isWaiting) return <LoadFailure error={error} retry={refetch} />
  if (entities.length === 0) return <SearchLoader loading={isSearching} emptyResults={!isSearching} size={180} />
  return (
    <div aria-busy={isSearching}>
      <Results entities={entities} addResult={addResult} />
      {!isSearching && <ListEnd list={search} />}
    </div>
  )
}

const Results = ({ entities, addResult }: { entities: readonly (SuggestedEntity | null | undefined)[] } & Choice) => (
  <ul>{entities.map((entity) => entity && <SuggestedSearchResult key={entity._id} entity={entity} addResult={addResult} />)}</ul>
)

function SuggestedSearchResult({ entity, addResult }: { entity: SuggestedEntity } & Choice) {
  const { t } = useTranslation()
  const toPlainText = usePlainText()
  const result = formatSearchResult(entity, t)
  if (!result) return null
  const { resultType, img, reference, author } = result
  const title = shorten(toPlainText(result.title), TEXT_LENGTH) || resultType
  const subtitle = shorten(toPlainText(result.subtitle), TEXT_LENGTH)
  return (
    <Row
      element="li"
      avatar={{ name: title, picture: img, isPerson: entity.__typename === 'User' }}
      end={
        <IconButton label={`${t('common:add', 'Add')} ${title}`} onClick={() => addResult(entity)}>
          <PlusIcon />
        </IconButton>
      }
    >
      <strong dir="auto">{title}</strong>
      <p>
        {resultType}
        {author && ` • ${author}`}
        {reference && ` in ${reference}`}
      </p>
      {subtitle && <p dir="auto">{subtitle}</p>}
    </Row>
  )
}

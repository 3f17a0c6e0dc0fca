import { useDebouncedState } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useParams } from 'react-router'
import { COMMUNITY_SECONDARY_OPTIONS, COMMUNITY_VIEWS } from '../../components/discovery/communityViews'
import { DiscoveryRecommendationSection } from '../../components/discovery/DiscoveryRecommendationSection'
import { IconButton } from '../../dsc/button/IconButton'
import { FilterIcon, MenuIcon } from '../../dsc/icons'
import { SearchOverlayInput } from '../../dsc/input/SearchOverlayInput'
import { FullScreenController } from '../../dsc/overlay/FullScreenController'
import '../../dsc/style/tabStrip.css'
import { DiscoverFilterMenu } from './DiscoverFilterMenu'
import { DiscoverList } from './DiscoverList'
import './DiscoverPage.css'

const SEARCH_DELAY = 250

/** People, groups and cards to browse, one view at a time, as a list or as recommendations. */
export default function DiscoverPage() {
  const { t } = useTranslation()
  const { primaryFilter, secondaryFilter } = useParams()
  const views = COMMUNITY_VIEWS(t)
  const view = views.find(({ url }) => url === primaryFilter) ?? views[0]
  const options = COMMUNITY_SECONDARY_OPTIONS(t).filter(({ _id }) => view.secondaryMenuOptions?.includes(_id))
  const option = options.find(({ url }) => url === secondaryFilter) ?? options[0]

  const [sortId, setSortId] = useState(view.availableFilters[0]._id)
  const [isMenuOpen, setMenuOpen] = useState(false)
  // Recommendations are only shown for the section in which the user has chosen them. Every other section starts with its list.
  const section = `${view.url}/${option?.url}`
  const [recommendedSection, setRecommendedSection] = useState<string>()
  const showsRecommendations = recommendedSection === section
  const [typed, debounced, setTyped] = useDebouncedState('', SEARCH_DELAY)
  // Clearing the field shows everything without a delay.
  const searchQuery = typed.trim() && debounced.trim()

  const sort = view.availableFilters.find(({ _id }) => _id === sortId) ?? view.availableFilters[0]
  const hasTabs = Boolean(view.query && view.recommendations && !searchQuery)
  const openMenu = () => setMenuOpen(true)
  return (
    <div className="discover-page">
      <FullScreenController title={view.name} open={isMenuOpen} setOpen={setMenuOpen}>
        <DiscoverFilterMenu view={view} options={options} option={option} sortId={sort._id} setSortId={setSortId} />
      </FullScreenController>
      <header className="discover-header">
        <h1>
          <button type="button" aria-haspopup="dialog" onClick={openMenu}>
            <MenuIcon size={20} />
            {view.name}
          </button>
        </h1>
        <IconButton label={t('common:global.nouns.filters', 'Filters')} onClick={openMenu}>
          <FilterIcon size={20} />
        </IconButton>
      </header>
      {view.query && (
        <SearchOverlayInput value={typed} onChange={setTyped} placeholder={`${t('common:global.verbs.search', 'Search')}...`} />
      )}
      {hasTabs && (
        <div className="tab-strip">
          <button type="button" aria-pressed={!showsRecommendations} onClick={() => setRecommendedSection(undefined)}>
            {view.name}
          </button>
          <button type="button" aria-pressed={showsRecommendations} onClick={() => setRecommendedSection(section)}>
            {t('common:imports.qvWeb.ui.components.community.discover_tab', 'Discover')}
          </button>
        </div>
      )}
      {!view.query || (hasTabs && showsRecommendations) ? (
        <DiscoveryRecommendationSection options={view.recommendations} />
      ) : (
        <DiscoverList view={view} option={option} sort={sort} searchQuery={searchQuery} openMenu={openMenu} />
      )}
    </div>
  )
}

import { useTranslation } from 'react-i18next'
import { Link, useParams } from 'react-router'
import { COMMUNITY_URLS, COMMUNITY_VIEWS } from '../../components/discovery/communityViews'
import { DiscoveryRecommendationSection } from '../../components/discovery/DiscoveryRecommendationSection'
import { SearchButton } from '../../components/discovery/SearchButton'
import '../../dsc/style/tabStrip.css'
import './DiscoverPage.css'

const TABS: string[] = [COMMUNITY_URLS.COMMUNITY, COMMUNITY_URLS.GROUPS]

/** Recommended people and groups, at /discovery. `DiscoverPage` at /discover also has the full lists. */
export default function DiscoveryTabsPage() {
  const { t } = useTranslation()
  const { tab = COMMUNITY_URLS.COMMUNITY } = useParams()
  const views = COMMUNITY_VIEWS(t)
  const title = t('common:imports.qvWeb.ui.components.community.discover_tab', 'Discover')
  return (
    <div className="discover-page">
      <header className="discover-header">
        <h1>{title}</h1>
      </header>
      <SearchButton />
      <nav className="tab-strip" aria-label={title}>
        {views
          .filter(({ url }) => TABS.includes(url))
          .map(({ url, name }) => (
            <Link key={url} to={`/discovery/${url}`} aria-current={url === tab ? 'page' : undefined}>
              {name}
            </Link>
          ))}
      </nav>
      <DiscoveryRecommendationSection options={views.find(({ url }) => url === tab)?.recommendations} />
    </div>
  )
}

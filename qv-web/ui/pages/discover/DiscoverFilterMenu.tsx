import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { type COMMUNITY_SECONDARY_OPTIONS, COMMUNITY_VIEWS, type CommunityView } from '../../components/discovery/communityViews'
import { ErrorBoundary } from '../../components/generic/ErrorBoundary'
import { OverlayMenuLink, OverlayMenuSection } from '../../dsc/overlay/OverlayMenu'

type SecondaryOption = ReturnType<typeof COMMUNITY_SECONDARY_OPTIONS>[number]

interface DiscoverFilterMenuProps {
  view: CommunityView
  /** The view's filters, and the selected one. */
  options: SecondaryOption[]
  option: SecondaryOption | undefined
  sortId: string
  setSortId(sortId: string): void
}

/** Selects the view, its filter and its order. */
export function DiscoverFilterMenu({ view, options, option, sortId, setSortId }: DiscoverFilterMenuProps) {
  const { t } = useTranslation()
  function sortBy(event: MouseEvent, id: string) {
    event.preventDefault()
    window.scrollTo(0, 0)
    setSortId(id)
  }
  return (
    <ErrorBoundary>
      <OverlayMenuSection>
        {COMMUNITY_VIEWS(t).map(({ _id, url, name, icon: Icon }) => (
          <OverlayMenuLink
            key={_id}
            name="primaryMenu"
            to={`/discover/${url}`}
            data={{ _id, name, icon: <Icon /> }}
            selected={url === view.url}
            primary
          />
        ))}
      </OverlayMenuSection>
      <h3 className="discover-filters-heading">{t('common:global.nouns.filters', 'Filters')}</h3>
      {options.length > 0 && (
        <OverlayMenuSection title={t('common:global.nouns.type', 'Type')} enableToggle>
          {options.map(({ _id, url, name }) => (
            <OverlayMenuLink
              key={_id}
              name="filterMenu"
              to={`/discover/${view.url}/${url}`}
              data={{ _id, name }}
              selected={_id === option?._id}
            />
          ))}
        </OverlayMenuSection>
      )}
      <OverlayMenuSection title={t('common:imports.qvWeb.ui.components.community.sort_by', 'Sort by')} enableToggle>
        {view.availableFilters.map((sort) => (
          <OverlayMenuLink
            key={sort._id}
            name="sortMenu"
            data={sort}
            selected={sort._id === sortId}
            handleClick={(event) => sortBy(event, sort._id)}
          />
        ))}
      </OverlayMenuSection>
    </ErrorBoundary>
  )
}

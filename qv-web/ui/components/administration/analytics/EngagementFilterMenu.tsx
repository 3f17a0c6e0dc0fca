import { useTranslation } from 'react-i18next'
import { OverlayMenuLink, OverlayMenuSection } from '../../../dsc/overlay/OverlayMenu'
import { type ListChoice, resolveChoice } from './engagementJob'
import type { EngagementListView } from './listViews'

interface EngagementFilterMenuProps {
  listView: EngagementListView
  choice: ListChoice
  setChoice(choice: ListChoice): void
}

export function EngagementFilterMenu({ listView, choice, setChoice }: EngagementFilterMenuProps) {
  const { t } = useTranslation()
  const { filter, sort } = resolveChoice(listView, choice)
  const sections = [
    { key: 'mainFilterId', title: 'Filter by...', options: listView.filterOptions, selected: choice.mainFilterId },
    { key: 'subFilterId', title: 'Selection', options: filter?.subfilters ?? [], selected: choice.subFilterId },
    {
      key: 'sortId',
      title: t('common:imports.qvWeb.ui.components.community.sort_by', 'Sort by'),
      options: listView.sortOptions,
      selected: sort._id,
    },
  ]
  return (
    <div className="engagement-filter-menu">
      {sections
        .filter(({ options }) => options.length > 0)
        .map(({ key, title, options, selected }) => (
          <OverlayMenuSection key={key} title={title} enableToggle>
            {options.map((option) => (
              <OverlayMenuLink
                key={option._id}
                data={option}
                selected={option._id === selected}
                handleClick={(event) => {
                  event.preventDefault()
                  setChoice({ ...choice, [key]: option._id })
                }}
              />
            ))}
          </OverlayMenuSection>
        ))}
    </div>
  )
}

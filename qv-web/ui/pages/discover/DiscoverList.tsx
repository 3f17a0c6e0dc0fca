import { useTranslation } from 'react-i18next'
import { CardList } from '../../components/card/CardList'
import { ContentCardView } from '../../components/card/ContentCardView'
import type { ContentCard } from '../../components/card/contentCard'
import type { COMMUNITY_SECONDARY_OPTIONS, CommunityView, ListedItem } from '../../components/discovery/communityViews'
import { PagedList, usePagedList } from '../../components/generic/PagedList'
import { CommunityListItem } from '../../components/social/CommunityListItem'
import { CommunitySectionHeader, RefreshableCommunitySection } from '../../components/social/CommunitySection'

const PAGE_SIZE = 10
const ROW_HEIGHT = 64

interface DiscoverListProps {
  view: CommunityView
  option: ReturnType<typeof COMMUNITY_SECONDARY_OPTIONS>[number] | undefined
  sort: { _id: string; name: string } | undefined
  searchQuery: string
  openMenu(): void
}

/** The records of a view that match the search. */
export function DiscoverList({ view, option, sort, searchQuery, openMenu }: DiscoverListProps) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  const list = usePagedList({
    query: view.query!,
    variables: { limit: PAGE_SIZE, searchQuery, ...(option && { type: option._id }), ...(sort && { sortType: sort._id }) },
    getPage: (data) => data[view.dataTarget!],
  })
  const title = option?.name ?? view.name
  const empty = searchQuery
    ? {
        declaration: t('no_results_for_query.declaration', 'Nothing found for “{{searchQuery}}”', { searchQuery }),
        instruction: t('no_results_for_query.instruction', 'Try another word, or fewer letters.'),
      }
    : {
        declaration: t('no_section.label_declaration', 'Nothing in “{{sectionLabel}}” yet', { sectionLabel: title.replace('My ', '') }),
        instruction: t('no_section.browse_suggested.instruction', 'Anything new will appear here.'),
        ...(view.recommendations && {
          buttonTitle: t('common:imports.qvWeb.ui.components.community.discover_tab', 'Discover'),
          buttonLink: `/discovery/${view.url}`,
        }),
      }
  return (
    <>
      <CommunitySectionHeader title={title} subtitle={searchQuery ? `"${searchQuery}"` : sort?.name} onClickSubtitle={openMenu} />
      <PagedList list={list} empty={empty}>
        {(items) => (
          <RefreshableCommunitySection refetch={list.refetch} listCustomClass={view.displayFullCards ? 'discover-cards' : undefined}>
            {view.displayFullCards ? (
              <FullCards cards={items as readonly ContentCard[]} showReferenceHeader={view.showReferenceHeader} />
            ) : (
              <CardList cards={items} element="li" defaultHeight={ROW_HEIGHT}>
                {renderRow}
              </CardList>
            )}
          </RefreshableCommunitySection>
        )}
      </PagedList>
    </>
  )
}

const renderRow = (item: ListedItem) => <CommunityListItem source={item} connected element="div" />

const FullCards = ({ cards, showReferenceHeader }: { cards: readonly ContentCard[]; showReferenceHeader?: boolean }) => (
  <CardList cards={cards} element="li">
    {(card) => (
      <ContentCardView
        card={card}
        showReferenceHeader={showReferenceHeader}
        chapterSettings={card.reference?.chapterSource?.library_settings}
      />
    )}
  </CardList>
)

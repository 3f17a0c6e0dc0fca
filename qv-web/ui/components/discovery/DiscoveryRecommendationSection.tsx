import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { SIDEBAR_OPTIMIZE } from '../../dsc/sidebar/sidebarTypes'
import { PagedList } from '../generic/PagedList'
import { useDrawer } from '../sidebar/useDrawer'
import { CommunityListItem } from '../social/CommunityListItem'
import { CommunitySection, CommunitySectionHeader } from '../social/CommunitySection'
import type { Recommended } from './communityViews'
import { useRecommendations } from './useRecommendations'

/** The best matches of a view, with a link to the questions that improve them. */
export function DiscoveryRecommendationSection({ options }: { options: Recommended | undefined }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components' })
  const { openDrawer } = useDrawer()
  const list = useRecommendations(options)
  const optimize = () => openDrawer(SIDEBAR_OPTIMIZE)
  const optimizeText = t('community.optimize', 'Optimize')
  const empty = {
    declaration: t('discover.no_suggestions', 'No suggestions yet'),
    instruction: t('discover.no_suggestions_instruction', "Tell us more about yourself, and we'll find people and groups that match."),
    children: <Button onClick={optimize}>{optimizeText}</Button>,
  }
  return (
    <>
      <CommunitySectionHeader
        title={options?.stickyLabel ?? t('community.matches_for_you', 'Matches for you')}
        subtitle={list.items?.length ? optimizeText : undefined}
        onClickSubtitle={optimize}
      />
      {/* Only the first page, which has the best matches. */}
      <PagedList list={{ ...list, hasMore: false, items: options ? list.items : [] }} empty={empty}>
        {(matches) => (
          <CommunitySection>
            {matches.map(({ source, matchData }) => (
              <CommunityListItem key={source._id} source={source} matchData={matchData} connected />
            ))}
          </CommunitySection>
        )}
      </PagedList>
    </>
  )
}

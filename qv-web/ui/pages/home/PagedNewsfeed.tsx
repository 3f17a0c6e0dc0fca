import type { ErrorLike } from '@apollo/client'
import type { Ref } from 'react'
import { useTranslation } from 'react-i18next'
import type { ContentCard } from '../../components/card/contentCard'
import { Newsfeed } from '../../components/feed/Newsfeed'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'

interface PagedNewsfeedProps {
  /** Absent until they are loaded. */
  cards: readonly ContentCard[] | null | undefined
  error?: ErrorLike
  hasMore?: boolean | null
  /** Takes what stands at the end of the list: when it comes near, the next page is asked for. */
  endRef: Ref<HTMLDivElement>
}

export function PagedNewsfeed({ cards, error, hasMore, endRef }: PagedNewsfeedProps) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  if (error && !cards) {
    return (
      <EmptyState
        type="error"
        declaration={t('declaration', "Something isn't right here")}
        instruction={t('instruction', 'This part of the page could not be shown. The rest still works.')}
      />
    )
  }
  if (!cards) return <LoadingIndicator type="skeleton" />
  if (cards.length === 0) {
    return (
      <EmptyState
        type="nocontent"
        declaration={t('no_section.declaration', 'Nothing new here yet')}
        instruction={t('no_section.instruction', 'Write the first post, or join a group and read what others do.')}
      />
    )
  }
  return (
    <>
      <Newsfeed cards={cards} showReferenceHeader />
      {hasMore && (
        <div ref={endRef}>
          <LoadingIndicator type="skeleton" count={2} />
        </div>
      )}
    </>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useChildrenFromCardWithReferenceQuery } from 'qv-core/graphql/card/generated/queries'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import { CardTitle } from '../card/CardTitle'
import type { CardBodyProps } from '../card/cardKinds'
import { type AliasOf, isAliasItem } from '../card/contentCard'
import { NewPostBox } from '../composer/NewPostBox'
import VoteOrSkipButton from './VoteOrSkipButton'
import './VoteOrSkipItem.css'

const PAGE_SIZE = 5

/** A vote booth: people vote on the posts of another chapter, and may add their own. */
export default function VoteOrSkipItem({ card }: CardBodyProps) {
  const chapters = (card.aliases ?? [])
    .filter((alias) => alias !== null)
    .filter(isAliasItem)
    .filter(({ item }) => !item?.isArchived)
  if (chapters.length === 0) return null
  return (
    <div className="vote-gallery">
      {(card.title || card.body) && (
        <header>
          {card.title && <CardTitle>{card.title}</CardTitle>}
          {card.body && <MarkdownText text={card.body} />}
        </header>
      )}
      {chapters.map((chapter) => (
        <ChapterBooth key={chapter.url} chapter={chapter} picture={card.media?.thumb} />
      ))}
    </div>
  )
}

interface ChapterBoothProps {
  chapter: AliasOf<'AliasItem'>
  picture: string | null | undefined
}

function ChapterBooth({ chapter: { url, title, item }, picture }: ChapterBoothProps) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { data, error, refetch, fetchMore, startPolling, stopPolling } = useChildrenFromCardWithReferenceQuery({
    variables: { url: url ?? '', limit: PAGE_SIZE, offset: 0, sortType: FilterType.Vote },
  })
  const posts = data?.childrenFromCard
  if (!posts && error) return <LoadFailure error={error} retry={refetch} />
  if (!posts) return <LoadingIndicator shape="rows" count={1} />

  // The server's list gets shorter with each vote, which would shift the next page. So the list is always fetched from its start.
  const fetchNext = () =>
    fetchMore({ variables: { limit: posts.length + PAGE_SIZE }, updateQuery: (_, { fetchMoreResult }) => fetchMoreResult })
  const { allowPostbox, userCanPost } = item?.library_settings ?? {}
  const emptyTexts = posts.length === 0 && {
    finishedText: title ?? '',
    finishedSubtext: t('common:imports.qvWeb.ui.components.card.mediaCard.bodyItems.voteOrSkipItem.view_all', 'View all'),
  }
  return (
    <>
      {item && allowPostbox && (userCanPost || !currentUser) && <NewPostBox chapter={item} feedUrl={url} showConfirmation />}
      <VoteOrSkipButton
        childrenFromCard={posts}
        fetchMore={fetchNext}
        startPolling={startPolling}
        stopPolling={stopPolling}
        chapterSettings={item?.library_settings}
        hideTopRightDropdown
        backgroundImage={picture || item?.media?.thumb || getDefaultCoverImage(url || item?.prompt)}
        finishLink={item?.reference?.href}
        {...emptyTexts}
      />
    </>
  )
}

import type { ApolloCache } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useCreateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { ContentCardInput, DistinctChannelDestinationInput } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import { CARD_LINK_TILE } from '../card/cardTypes'
import type { ContentCard } from '../card/contentCard'
import { isPostAnonymous, type PostChapter } from './postChapter'
import { updateCacheAfterSubmit } from './updateCacheAfterSubmit'

interface SimpleNewPostOptions {
  /** URL of the feed that the card is added to. */
  url: string | null | undefined
  distinctChannelDestination?: DistinctChannelDestinationInput
  chapter?: PostChapter | null
  /** Adds the new card to further cached lists. */
  updateCache?(cache: ApolloCache, card: ContentCard): void
}

const INHERITED = ['displayInNewsfeed', 'displaySocialHeaders', 'defaultViewType', 'engagementTypes'] as const

/** Removes settings that match the chapter's, so that the card keeps following the chapter. */
export function withoutInherited(card: ContentCardInput, chapter: PostChapter | null | undefined): ContentCardInput {
  const own = { ...card }
  for (const name of INHERITED) if (own[name] === chapter?.library_settings?.[name]) delete own[name]
  // Types that aren't news by default ignore the chapter's newsfeed setting, so the card's own setting is always sent.
  if (getCardFacts(card.type).news) own.displayInNewsfeed = card.displayInNewsfeed
  // The author was told that the post is anonymous, so it must stay so even if the chapter has changed by now.
  if (chapter && isPostAnonymous(chapter, card.displaySocialHeaders)) own.displaySocialHeaders = false
  // A link tile keeps its view type when that of the chapter changes, so it is always sent.
  return card.type === CARD_LINK_TILE ? { ...own, defaultViewType: card.defaultViewType } : own
}

/** Creates cards in a feed and adds them to the cached lists. */
export function useSimpleNewPost({ url, distinctChannelDestination, chapter, updateCache }: SimpleNewPostOptions) {
  const { currentUser } = useCurrentUser()
  const [createCard] = useCreateCardMutation()
  return (card: ContentCardInput) =>
    createCard({
      variables: { input: { parentUrl: url, distinctChannelDestination, ...withoutInherited(card, chapter) } },
      // A group's channel for a type is only created with the first card.
      refetchQueries: distinctChannelDestination && ['GroupDashboard'],
      update(cache, { data }) {
        const created = data?.attachedCard
        if (!created) return
        updateCacheAfterSubmit(cache, created, { feedUrl: url, userId: currentUser?._id })
        updateCache?.(cache, created)
      },
    })
}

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
  /** The address word of the feed that gets the card. */
  url: string | null | undefined
  distinctChannelDestination?: DistinctChannelDestinationInput
  chapter?: PostChapter | null
  /** Shows the new card in further lists. */
  updateCache?(cache: ApolloCache, card: ContentCard): void
}

const INHERITED = ['displayInNewsfeed', 'displaySocialHeaders', 'defaultViewType', 'engagementTypes'] as const

/** The card without the settings that only repeat its chapter's: in these it shall go on following the chapter. */
export function withoutInherited(card: ContentCardInput, chapter: PostChapter | null | undefined): ContentCardInput {
  const own = { ...card }
  for (const name of INHERITED) if (own[name] === chapter?.library_settings?.[name]) delete own[name]
  // What is news only when it says so doesn't follow its chapter in that.
  if (getCardFacts(card.type).news) own.displayInNewsfeed = card.displayInNewsfeed
  // The author has read that his name isn't shown: the chapter may be another one when his post arrives.
  if (chapter && isPostAnonymous(chapter, card.displaySocialHeaders)) own.displaySocialHeaders = false
  // Links are a list by themselves, not because the posts around them are.
  return card.type === CARD_LINK_TILE ? { ...own, defaultViewType: card.defaultViewType } : own
}

/** Makes cards in a feed, and shows them there at once. */
export function useSimpleNewPost({ url, distinctChannelDestination, chapter, updateCache }: SimpleNewPostOptions) {
  const { currentUser } = useCurrentUser()
  const [createCard] = useCreateCardMutation()
  return (card: ContentCardInput) =>
    createCard({
      variables: { input: { parentUrl: url, distinctChannelDestination, ...withoutInherited(card, chapter) } },
      // The first card of a kind makes the group's channel for it.
      refetchQueries: distinctChannelDestination && ['GroupDashboard'],
      update(cache, { data }) {
        const created = data?.attachedCard
        if (!created) return
        updateCacheAfterSubmit(cache, created, { feedUrl: url, userId: currentUser?._id })
        updateCache?.(cache, created)
      },
    })
}

import type { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { DEFAULT_ENGAGEMENT, findCard } from '../card/card'
import { addCard } from '../card/tree'
import { type CardRecord, cards, feedUrl, type UserRecord, users } from '../store/records'

// The client recognizes this shelf by its `url`, and shows no parents for posts in it.
const SHELF = 'system-shelf-personal-books'
const BOOK = 'system-book-personal-feeds'

function feedBook(): CardRecord {
  const shelf = findCard(SHELF) ?? addCard({ type: 'shelf', url: SHELF, title: 'Personal feeds' })
  return findCard(BOOK) ?? addCard({ type: 'book', url: BOOK, title: 'Personal feeds' }, shelf)
}

/** Creates the chapter in which a person posts for their followers. */
export function createPersonalFeed(user: UserRecord) {
  const postTypes: CardPostType[] = ['text', 'image', 'link', 'video', 'document', 'blog']
  addCard(
    {
      type: 'chapter',
      url: feedUrl(user._id),
      title: user.profile.full_name,
      author: user._id,
      library_settings: { postTypes, engagementTypes: DEFAULT_ENGAGEMENT, displaySocialHeaders: true },
    },
    feedBook(),
  )
}

export const personalFeedOf = (user: UserRecord) => findCard(feedUrl(user._id)) ?? null

// People may change their name so that nobody connects them with the old one. A title that they have given their feed stays.
users.watch((after, before) => {
  const feed = after && before && after.profile.full_name !== before.profile.full_name && personalFeedOf(after)
  if (feed && feed.title === before.profile.full_name) cards.update(feed._id, { title: after.profile.full_name })
})

// Followers of a container are notified of every new post in it and below it, unless the channel turns that off. Mentioned people are
// notified separately (`attach.ts`). A copied template includes containers, settings and marked texts, but never posts (`template.ts`).

import type { Resolvers } from '../api/context'
import { type Events, listen } from '../api/events'
import { ensure } from '../errors'
import { eventResolvers } from '../event/eventLists'
import { linkPreview } from '../external/linkPreview'
import { rateLimits } from '../limits/rateLimits'
import { canViewCard, type Viewer } from '../permissions'
import { FairQueue } from '../scheduling/FairQueue'
import { cards, TEMPLATES_URL } from '../store/records'
import { ensureWriter } from '../store/writer'
import { actionResolvers } from './actions'
import { findCard, redactCard, visibleCards } from './card'
import { feedPage, slice } from './children'
import { editResolvers } from './edit'
import { feedResolvers } from './feeds'
import { cardFields, publicFields, referenceFields, settingsFields, viewableOnly } from './fields'
import { pledgeResolvers } from './pledges'
import { postingResolvers } from './postings'
import { reportResolvers } from './reports'
import { roadResolvers } from './roads'
import { tagResolvers } from './tags'
import { voteResolvers } from './votes'

/** The library with which the user signed up, or else the first one of this community. */
const libraryOf = (viewer: Viewer) =>
  findCard(viewer?.library) ?? cards.list({ type: 'library' }, { order: 'published' }).find(({ url }) => url !== TEMPLATES_URL)

/** Limits how many link previews are fetched at once, with users taking turns. */
const previewQueue = new FairQueue(20)

const readResolvers: Resolvers = {
  Query: {
    card: (_, { _id }, { viewer }) => redactCard(viewer, cards.get(_id)),
    cardByUrl: (_, { url }, { viewer }) => redactCard(viewer, findCard(url)),
    cardByShortCode: (_, { shortCode }, { viewer }) => redactCard(viewer, cards.first({ shortCode: shortCode.toUpperCase() })),
    getUsersRootLibrary: (_, __, { viewer }) => redactCard(viewer, libraryOf(viewer)),
    booksFromShelf(_, { url, select }, { viewer }) {
      const shelf = findCard(url)
      // The shelf's own visibility doesn't matter: a private shelf can contain a public book.
      if (!shelf) return []
      const books = visibleCards(viewer, cards.list({ parent: shelf._id, type: 'book', isArchived: false }, { order: 'rankOrder' }))
      return select ? books.filter((book) => select.includes(book.url)) : books
    },
    childrenFromCard(_, { url, limit, offset, sortType, tags }, { viewer }) {
      const card = findCard(url)
      if (!card || !canViewCard(viewer, card)) return []
      return slice(feedPage(viewer, card, { sortType, tags }, (limit ?? 10) + (offset ?? 0)).results, limit, offset)
    },
    paginatedChildrenFromCard(_, { url, limit, cursor, sortType, tags }, { viewer }) {
      const card = findCard(url)
      return card && canViewCard(viewer, card) ? feedPage(viewer, card, { sortType, tags }, limit, cursor) : { hasMore: false, results: [] }
    },
    linkMetaData(_, { url }, { viewer, quotaKey }) {
      ensure(viewer, 'Please log in first.')
      // A reader thread couldn't run other queries until the page has been fetched.
      ensureWriter()
      rateLimits.previews.consumeFor(viewer)
      return previewQueue.run(() => linkPreview(url), quotaKey)
    },
  },

  Subscription: {
    bookAdded: {
      subscribe: (_, { url }, context) =>
        listen('bookAdded', ({ bookId }) => {
          const book = cards.get(bookId)
          return book !== undefined && book.parent === findCard(url)?._id && canViewCard(context.viewer, book)
        }),
      resolve: ({ bookId }: Events['bookAdded']) => cards.get(bookId),
    },
  },

  ContentCard: cardFields,
  CardReference: referenceFields,
  LibrarySettings: settingsFields,
}

export const cardResolvers: Resolvers[] = [
  ...[readResolvers, editResolvers, actionResolvers, feedResolvers, eventResolvers, tagResolvers, voteResolvers, pledgeResolvers],
  ...[postingResolvers, reportResolvers, roadResolvers],
].map(viewableOnly)
cardResolvers.push({ ContentCard: publicFields })

// Followers of a place hear of every new post in it and in what it holds, unless the channel is told to be quiet; who is
// named in a post hears of that (`attach.ts`).
// Who builds on a template gets places, settings and marked texts, never posts (`template.ts`).

import { brakes } from '../brake'
import type { Resolvers } from '../context'
import { type Events, listen } from '../events'
import { linkPreview } from '../outside/linkPreview'
import { cards, TEMPLATES_URL } from '../records'
import { demand } from '../refusal'
import { seesCard, type Viewer } from '../rights'
import { demandWriter } from '../store/writer'
import { Turns } from '../turns'
import { actionResolvers } from './actions'
import { cardFor, findCard, visible } from './card'
import { feedPage, slice } from './children'
import { editResolvers } from './edit'
import { eventResolvers } from './eventLists'
import { feedResolvers } from './feeds'
import { cardFields, outerFields, referenceFields, settingsFields, wholeOnly } from './fields'
import { pledgeResolvers } from './pledges'
import { postingResolvers } from './postings'
import { roadResolvers } from './roads'
import { tagResolvers } from './tags'
import { voteResolvers } from './votes'

/** The library with which somebody has signed up, or else the first one of the town. */
const libraryOf = (viewer: Viewer) =>
  findCard(viewer?.library) ?? cards.list({ type: 'library' }, { order: 'published' }).find(({ url }) => url !== TEMPLATES_URL)

/** Pages of others that are read at once; each person has one after the other read. */
const previews = new Turns(20)

const readResolvers: Resolvers = {
  Query: {
    card: (_, { _id }, { viewer }) => cardFor(viewer, cards.get(_id)),
    cardByUrl: (_, { url }, { viewer }) => cardFor(viewer, findCard(url)),
    cardByShortCode: (_, { shortCode }, { viewer }) => cardFor(viewer, cards.first({ shortCode: shortCode.toUpperCase() })),
    getUsersRootLibrary: (_, __, { viewer }) => cardFor(viewer, libraryOf(viewer)),
    booksFromShelf(_, { url, select }, { viewer }) {
      const shelf = findCard(url)
      // A closed shelf may have an open book.
      if (!shelf) return []
      const books = visible(viewer, cards.list({ parent: shelf._id, type: 'book', isArchived: false }, { order: 'rankOrder' }))
      return select ? books.filter((book) => select.includes(book.url)) : books
    },
    childrenFromCard(_, { url, limit, offset, sortType, tags }, { viewer }) {
      const card = findCard(url)
      if (!card || !seesCard(viewer, card)) return []
      return slice(feedPage(viewer, card, { sortType, tags }, (limit ?? 10) + (offset ?? 0)).results, limit, offset)
    },
    paginatedChildrenFromCard(_, { url, limit, cursor, sortType, tags }, { viewer }) {
      const card = findCard(url)
      return card && seesCard(viewer, card) ? feedPage(viewer, card, { sortType, tags }, limit, cursor) : { hasMore: false, results: [] }
    },
    linkMetaData(_, { url }, { viewer, who }) {
      demand(viewer, 'Please log in first.')
      // Until the page is there, a reader would answer nobody else.
      demandWriter()
      brakes.previews.takeFor(viewer)
      return previews.run(() => linkPreview(url), who)
    },
  },

  Subscription: {
    bookAdded: {
      subscribe: (_, { url }, context) =>
        listen('bookAdded', ({ bookId }) => {
          const book = cards.get(bookId)
          return book !== undefined && book.parent === findCard(url)?._id && seesCard(context.viewer, book)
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
  ...[postingResolvers, roadResolvers],
].map(wholeOnly)
cardResolvers.push({ ContentCard: outerFields })

import type { Resolvers } from '../context'
import { cards } from '../records'
import { seesCard } from '../rights'
import { cardFields, cardFor, findCard, referenceFields, settingsFields, visible } from './card'

export const cardResolvers: Resolvers = {
  Query: {
    card: (_, { _id }, { viewer }) => cardFor(viewer, cards.get(_id)),
    cardByUrl: (_, { url }, { viewer }) => cardFor(viewer, findCard(url)),
    cardByShortCode: (_, { shortCode }, { viewer }) => cardFor(viewer, cards.first({ shortCode })),
    booksFromShelf(_, { url, select }, { viewer }) {
      const shelf = findCard(url)
      if (!shelf || !seesCard(viewer, shelf)) return []
      const books = visible(viewer, cards.list({ parent: shelf._id, type: 'book' }, { order: 'rankOrder' }))
      return select ? books.filter((book) => select.includes(book.url)) : books
    },
  },
  ContentCard: cardFields,
  CardReference: referenceFields,
  LibrarySettings: settingsFields,
}

import type { ContentCardReferenceFragment, ContentCardShelfFragment } from 'qv-core/graphql/card/generated/fragments'
import type { BooksFromShelfQuery } from 'qv-core/graphql/card/generated/queries'
import type { ContentCard } from '../card/contentCard'

export type Shelf = ContentCardShelfFragment & Partial<ContentCardReferenceFragment>
export type Book = NonNullable<BooksFromShelfQuery['booksFromShelf']>[number]
export type Chapter = NonNullable<Book['children']>[number]

/** A shelf, book or chapter as menus and forms take it: lists load a part of its members. */
export const asCard = (record: Shelf | Book | Chapter) => record as unknown as ContentCard

interface Ranked {
  rankOrder?: number | null
}

export const sortByRank = <Card extends Ranked>(cards: readonly Card[] | null | undefined): Card[] =>
  [...(cards ?? [])].sort((one, other) => (one.rankOrder ?? 0) - (other.rankOrder ?? 0))

/** "/s/shelf/book/chapter", or as much of it as there is. */
export const constructUrl = (...urls: (string | null | undefined)[]) => ['/s', ...urls.filter(Boolean)].join('/')

/** A picture that somebody has chosen: an account service's made-up one doesn't count. */
export const chosenPicture = (...pictures: (string | null | undefined)[]) => pictures.find((url) => url && !url.includes('gravatar.com'))

interface Pictured {
  media?: { icon?: string | null; thumb?: string | null } | null
}

/** A chapter without a picture of its own has that of its book. */
export const pictureOfChapter = (chapter: Pictured | null | undefined, book: Pictured | null | undefined) =>
  chosenPicture(chapter?.media?.icon, book?.media?.thumb)

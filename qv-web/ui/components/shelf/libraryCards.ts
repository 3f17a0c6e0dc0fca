import type { ContentCardReferenceFragment, ContentCardShelfFragment } from 'qv-core/graphql/card/generated/fragments'
import type { BooksFromShelfQuery } from 'qv-core/graphql/card/generated/queries'
import type { ContentCard } from '../card/contentCard'

export type Shelf = ContentCardShelfFragment & Partial<ContentCardReferenceFragment>
export type Book = NonNullable<BooksFromShelfQuery['booksFromShelf']>[number]
export type Chapter = NonNullable<Book['children']>[number]

/** Casts a shelf, book or chapter to the type that menus and forms expect. Lists load only some of its fields. */
export const asCard = (record: Shelf | Book | Chapter) => record as unknown as ContentCard

interface Ranked {
  rankOrder?: number | null
}

export const sortByRank = <Card extends Ranked>(cards: readonly Card[] | null | undefined): Card[] =>
  [...(cards ?? [])].sort((one, other) => (one.rankOrder ?? 0) - (other.rankOrder ?? 0))

/** "/s/shelf/book/chapter", or less if parts are missing. */
export const constructUrl = (...urls: (string | null | undefined)[]) => ['/s', ...urls.filter(Boolean)].join('/')

/** The first picture that a person has chosen. Gravatar's generated ones don't count. */
export const chosenPicture = (...pictures: (string | null | undefined)[]) => pictures.find((url) => url && !url.includes('gravatar.com'))

interface Pictured {
  media?: { icon?: string | null; thumb?: string | null } | null
}

/** A chapter's own picture, or otherwise its book's. */
export const pictureOfChapter = (chapter: Pictured | null | undefined, book: Pictured | null | undefined) =>
  chosenPicture(chapter?.media?.icon, book?.media?.thumb)

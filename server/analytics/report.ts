import type { ReportFile, ReportInput, ReportMeta } from 'qv-core/graphql/generated/schemaTypes'
import { authorFor } from '../card/author'
import { cardHref, findCard } from '../card/card'
import { childrenOf } from '../card/children'
import { writeCsv } from '../csv'
import { addressOf, storeFile } from '../files/store'
import { linkRoot } from '../outbox'
import { plainText } from '../plainText'
import { wantedOnly } from '../presentOnly'
import type { CardRecord, UserRecord } from '../records'
import { demand } from '../refusal'
import { isSuperAdmin } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { moment } from '../store/moment'

interface ReportRecord extends Stored {
  title: string
  meta: ReportMeta
  date: string
  file: ReportFile
  creator: string
}
export const reports = new Collection<ReportRecord>('reports', { creator: 'creator', date: 'date' })

const TITLES = ['Book', 'Chapter', 'Post', 'Type', 'Author', 'Published', 'Comments', 'Votes', 'Link']

/** One row for each post on a shelf, as the user may see it. */
function* postsOf(user: UserRecord, shelf: CardRecord, books: string[] | undefined, offset: number) {
  for (const book of childrenOf(user, shelf, { types: ['book'] }))
    if (!books || books.includes(book.url))
      for (const chapter of childrenOf(user, book, { types: ['chapter'], offset }))
        for (const post of childrenOf(user, chapter, {}))
          yield [
            book.title,
            chapter.title,
            post.title || plainText(post.body).slice(0, 100),
            post.type,
            authorFor(undefined, post)?.profile.full_name,
            post.date?.publish,
            String(post.commentCount ?? 0),
            String(post.ratings_sentiment_score ?? 0),
            linkRoot(null) + cardHref(post),
          ]
}

export async function makeReport(user: UserRecord, { title, url, includeBooks, chapterOffset }: ReportInput): Promise<ReportRecord> {
  demand(isSuperAdmin(user), 'Only administrators of the platform can make reports.')
  const shelf = findCard(url)
  demand(shelf?.type === 'shelf', 'Please choose a shelf for the report.')
  const books = wantedOnly(includeBooks)
  const name = title?.trim() || shelf.title || 'Report'
  // With the mark at its start a table program reads the letters right.
  const content = `\uFEFF${writeCsv([TITLES, ...postsOf(user, shelf, books, chapterOffset ?? 0)])}`
  const file = await storeFile(`${name}.csv`, 'text/csv', Buffer.from(content), user._id)
  const { _id: handle, filename, size, mimetype } = file
  return reports.insert({
    title: name,
    meta: { url: shelf.url, includeBooks: books ?? [] },
    date: moment(),
    file: { handle, filename, size, mimetype, url: addressOf(file), status: 'Stored' },
    creator: user._id,
  })
}

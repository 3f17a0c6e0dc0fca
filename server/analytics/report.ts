import type { ReportFile, ReportInput, ReportMeta } from 'qv-core/graphql/generated/schemaTypes'
import { visibleAuthor } from '../card/author'
import { cardHref, findCard } from '../card/card'
import { childrenOf, walkChildren } from '../card/children'
import { ensure } from '../errors'
import { writeCsv } from '../files/csv'
import { storeFile, urlOfFile } from '../files/fileStore'
import { plainText } from '../input/plainText'
import { filterValues } from '../input/withoutNulls'
import { baseUrlFor } from '../mail/sendMail'
import { isSuperAdmin } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import type { CardRecord, UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'

interface ReportRecord extends Stored {
  title: string
  meta: ReportMeta
  date: string
  file: ReportFile
  creator: string
}
export const reports = new Collection<ReportRecord>('reports', { creator: 'creator', date: 'date' })

const TITLES = ['Book', 'Chapter', 'Post', 'Type', 'Author', 'Published', 'Comments', 'Votes', 'Link']

/** One row for each post that the user may see. */
function* postsOf(user: UserRecord, shelf: CardRecord, books: string[] | undefined, offset: number) {
  for (const book of childrenOf(user, shelf, { types: ['book'] }))
    if (!books || books.includes(book.url))
      for (const chapter of childrenOf(user, book, { types: ['chapter'], offset }))
        for (const post of walkChildren(user, chapter, {}))
          yield [
            book.title,
            chapter.title,
            post.title || plainText(post.body).slice(0, 100),
            post.type,
            visibleAuthor(undefined, post)?.profile.full_name,
            post.date?.publish,
            String(post.commentCount ?? 0),
            String(post.ratings_sentiment_score ?? 0),
            baseUrlFor(null) + cardHref(post),
          ]
}

export async function createReport(user: UserRecord, { title, url, includeBooks, chapterOffset }: ReportInput): Promise<ReportRecord> {
  ensure(isSuperAdmin(user), 'Only administrators of the platform can create reports.')
  const shelf = findCard(url)
  ensure(shelf?.type === 'shelf', 'Please choose a shelf for the report.')
  const books = filterValues(includeBooks)
  const name = title?.trim() || shelf.title || 'Report'
  // Spreadsheet programs need the byte order mark to detect UTF-8.
  const content = `\uFEFF${writeCsv([TITLES, ...postsOf(user, shelf, books, chapterOffset ?? 0)])}`
  const file = await storeFile(`${name}.csv`, 'text/csv', Buffer.from(content), user._id)
  const { _id: handle, filename, size, mimetype } = file
  return reports.insert({
    title: name,
    meta: { url: shelf.url, includeBooks: books ?? [] },
    date: timestamp(),
    file: { handle, filename, size, mimetype, url: urlOfFile(file), status: 'Stored' },
    creator: user._id,
  })
}

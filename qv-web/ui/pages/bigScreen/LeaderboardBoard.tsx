import type { GetFullScreenBooksFromShelfQuery } from 'qv-core/graphql/card/generated/queries'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { ChevronLeftIcon, ChevronRightIcon } from '../../dsc/icons'
import { BigScreenHeader } from './BigScreenHeader'
import { BigScreenMenu } from './BigScreenMenu'
import './LeaderboardBoard.css'
import { visibleChapters } from './visibleChapters'

export type BoardLibrary = NonNullable<GetFullScreenBooksFromShelfQuery['shelf']>['rootLibrary']
export type BoardBook = NonNullable<GetFullScreenBooksFromShelfQuery['booksFromShelf']>[number]
export type BoardChapter = NonNullable<BoardBook['children']>[number]
export type BoardPost = NonNullable<BoardChapter['children']>[number]

interface LeaderboardBoardProps {
  library: BoardLibrary
  shelf: readonly BoardBook[] | null | undefined
  /** How many chapters are shown side by side. */
  pageLimit: number
  /** Each column scrolls by itself. */
  scrollable?: boolean
  children(post: BoardPost, rank: number, chapter: BoardChapter): ReactNode
}

/** The best posts of a book, in one column per chapter. */
export function LeaderboardBoard({ library, shelf, pageLimit, scrollable = false, children }: LeaderboardBoardProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.leaderboard.board' })
  // A group's dashboards aren't ranked.
  const books = (shelf ?? []).filter(({ subtype, children }) => subtype !== 'DASHBOARDS' && children?.length)
  const [bookId, setBookId] = useState(books[0]?._id)
  const [isMenuOpen, setMenuOpen] = useState(false)
  const [page, setPage] = useState(0)

  const book = books.find(({ _id }) => _id === bookId) ?? books[0]
  if (!book) return null

  const { start, shown, hasBack, hasForward } = visibleChapters(book.children ?? [], page, pageLimit)
  const toggleMenu = () => setMenuOpen(!isMenuOpen)
  const selectBook = (_id: string) => {
    setBookId(_id)
    setPage(0)
    toggleMenu()
  }
  return (
    <>
      <BigScreenHeader library={library} currentBook={book} isMenuOpen={isMenuOpen} handleToggle={toggleMenu} />
      <div className="leaderboard-stage">
        <BigScreenMenu books={books} currentBookID={book._id} isOpen={isMenuOpen} handleSelect={selectBook} />
        <div className={`leaderboard-columns ${scrollable ? 'scrollable' : ''}`} inert={isMenuOpen}>
          {shown.map((chapter) => (
            <ChapterColumn key={chapter._id} chapter={chapter} numberOfChapters={shown.length}>
              {chapter.children?.map((post, index) => children(post, index + 1, chapter))}
            </ChapterColumn>
          ))}
        </div>
        {hasBack && (
          <IconButton
            data-repeatable
            className="leaderboard-back"
            label={t('back', 'Previous chapters')}
            onClick={() => setPage(start - 1)}
          >
            <ChevronLeftIcon />
          </IconButton>
        )}
        {hasForward && (
          <IconButton
            data-repeatable
            className="leaderboard-forward"
            label={t('forward', 'Next chapters')}
            onClick={() => setPage(start + 1)}
          >
            <ChevronRightIcon />
          </IconButton>
        )}
      </div>
    </>
  )
}

interface ChapterColumnProps {
  chapter: BoardChapter
  numberOfChapters: number
  children: ReactNode
}

function ChapterColumn({ chapter: { prompt, title }, numberOfChapters, children }: ChapterColumnProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.leaderboard.chapterColumn.chapter' })
  const heading = prompt
    ? t('prompt', '{{chapterPrompt}}', { chapterPrompt: prompt })
    : t('title', '{{chapterTitle}}', { chapterTitle: title })
  return (
    <section className={`leaderboard-column of-${Math.min(4, Math.max(2, numberOfChapters))}`}>
      <h2 dir="auto">{heading}</h2>
      {children}
    </section>
  )
}

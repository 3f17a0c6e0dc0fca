import { useApolloClient } from '@apollo/client/react'
import { BooksFromShelf, GetChapterChildren } from 'qv-core/graphql/card/generated/queries'
import { useLayoutEffect, useRef } from 'react'
import { useParams } from 'react-router'
import { useScrollRestoration } from '../generic/useScrollRestoration'
import { LeftNavigation } from '../shelf/LeftNavigation'
import { type Book, type Shelf, sortByRank } from '../shelf/libraryCards'
import { ChapterBody, RefreshableChapterBody } from './ChapterBody'
import { ChapterBrowseMenu } from './ChapterBrowseMenu'
import './ChapterPage.css'
import { chapterElementId, useCurrentChapter } from './CurrentChapterProvider'
import { useScrollHider } from './useScrollHider'

interface ChapterPageProps {
  shelf: Shelf
  book: Book
}

/** A book that shows one chapter at a time, or all of them one below the other. */
export function ChapterPage({ shelf, book }: ChapterPageProps) {
  const client = useApolloClient()
  const { chapterId } = useParams()
  const { currentChapter } = useCurrentChapter()
  const { isHidden, onScroll } = useScrollHider()
  const list = useRef<HTMLDivElement>(null)
  const chapters = sortByRank(book.children)
  const chapter = chapters.find(({ url }) => url === currentChapter)
  const isOneByOne = !book.verticalScrolling
  const refetch = () => client.refetchQueries({ include: [BooksFromShelf, GetChapterChildren] })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another chapter starts at the top
  useLayoutEffect(() => {
    if (isOneByOne) list.current?.scrollTo(0, 0)
  }, [isOneByOne, currentChapter])
  useLayoutEffect(() => {
    if (!isOneByOne) document.getElementById(chapterElementId(chapterId))?.scrollIntoView()
  }, [isOneByOne, chapterId])
  useScrollRestoration(() => list.current)

  return (
    <div className="book-layout">
      <LeftNavigation shelf={shelf} book={book} />
      <section id="chapter-page">
        <ChapterBrowseMenu shelf={shelf} book={book} chapter={chapter} isActionAreaHidden={isHidden} />
        <div ref={list} id="chapter-list-container" className="list-container" onScroll={isOneByOne ? undefined : onScroll}>
          {isOneByOne ? (
            <RefreshableChapterBody chapter={chapter} book={book} shelf={shelf} refetch={refetch} hideDelineator />
          ) : (
            chapters.map((each, index) => {
              const Body = index === 0 ? RefreshableChapterBody : ChapterBody
              const isFirst = index === 0
              const isLast = index === chapters.length - 1
              return (
                <Body
                  key={each._id}
                  chapter={each}
                  book={book}
                  shelf={shelf}
                  {...(isFirst && { refetch, hideDelineator: true, displayActionAreaPlaceholder: true })}
                  showTopSentinel={!isFirst}
                  showBottomSentinel={isFirst || !isLast}
                />
              )
            })
          )}
        </div>
      </section>
    </div>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { FadeInOut } from '../../dsc/feedback/FadeInOut'
import { ListIcon, SearchIcon } from '../../dsc/icons'
import { useOutsideClick } from '../../dsc/menu/useOutsideClick'
import { CARD_CHAPTER } from '../card/cardTypes'
import { useSearchActions } from '../search/SearchProvider'
import { getScopeOf } from '../search/searchScope'
import { ChapterLinks } from '../shelf/ChapterLinks'
import { CreateChapter } from '../shelf/CreateChapter'
import { canCreate } from '../shelf/canCreate'
import { type Book, type Chapter, type Shelf, sortByRank } from '../shelf/libraryCards'
import { BackButton } from './BackButton'
import { ChannelNavBar } from './ChannelNavBar'
import { ChapterBodyHeader } from './ChapterBodyHeader'
import './ChapterBrowseMenu.css'
import { ChapterMenu } from './ChapterMenu'
import { ChapterTitleBlock } from './ChapterTitleBlock'
import { useCurrentChapter } from './CurrentChapterProvider'

interface ChapterBrowseMenuProps {
  shelf: Shelf
  book: Book
  chapter?: Chapter
  /** Hides the action area while the user scrolls down. */
  isActionAreaHidden: boolean
}

/** The header of a book: the current chapter, its menu and, on narrow screens, the list of chapters. */
export function ChapterBrowseMenu({ shelf, book, chapter, isActionAreaHidden }: ChapterBrowseMenuProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.chapter.mobile.chapterBrowseMenu' })
  const { currentUser } = useCurrentUser()
  const { isAnimating } = useCurrentChapter()
  const { showSearch, setCurrentScope } = useSearchActions()
  const [isPanelOpen, setIsPanelOpen] = useState(false)
  const bar = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  useOutsideClick([bar, panel], () => setIsPanelOpen(false), '[role=dialog]')

  function searchInside() {
    showSearch()
    if (chapter) setCurrentScope(getScopeOf(chapter))
  }

  const group = book.reference?.groupSource
  const navBar = group && currentUser && <ChannelNavBar book={book} />
  return (
    <header className="page-content-header-bar">
      {navBar}
      <div ref={bar} className="chapter-browse-menu">
        {!navBar && <BackButton />}
        <ChapterTitleBlock
          key={chapter?._id}
          chapter={chapter}
          book={book}
          shelf={shelf}
          className={book.verticalScrolling && isAnimating ? 'scroll-entrance' : ''}
        />
        {!(group && book.subtype === 'DIRECTORY') && (
          <IconButton
            className="mobile-only chapter-panel-toggle"
            label={t('toggle_chapter_menu', 'Toggle Chapter Menu')}
            aria-expanded={isPanelOpen}
            onClick={() => setIsPanelOpen(!isPanelOpen)}
          >
            <ListIcon size={22} />
          </IconButton>
        )}
        {currentUser && getBrandedConfig().slideMenu?.search && (
          <IconButton label={t('toggle_search', 'Toggle Search')} onClick={searchInside}>
            <SearchIcon size={22} />
          </IconButton>
        )}
        {chapter && <ChapterMenu shelf={shelf} book={book} chapter={chapter} />}
      </div>
      <FadeInOut show={isPanelOpen} className="mobile-only chapter-panel">
        <div ref={panel} className="mobile-links">
          <ChapterPanel shelf={shelf} book={book} close={() => setIsPanelOpen(false)} />
        </div>
      </FadeInOut>
      {book.verticalScrolling && chapter && (
        <ChapterBodyHeader
          chapter={chapter}
          className={`chapter-header-action-area ${isActionAreaHidden || isPanelOpen ? 'hidden' : ''}`}
        />
      )}
    </header>
  )
}

function ChapterPanel({ shelf, book, close }: { shelf: Shelf; book: Book; close(): void }) {
  const { currentUser } = useCurrentUser()
  const { currentChapter, setCurrentChapterAndScrollToIt } = useCurrentChapter()
  return (
    <>
      <ChapterLinks
        book={book}
        chapters={sortByRank(book.children)}
        shelfUrl={shelf.url}
        current={currentChapter}
        canReorder={shelf.loggedInUserCanEdit}
        onChoose={(url) => {
          setCurrentChapterAndScrollToIt(url)
          close()
        }}
      />
      {book.loggedInUserCanEdit && canCreate(currentUser, CARD_CHAPTER) && <CreateChapter parent={book} />}
    </>
  )
}

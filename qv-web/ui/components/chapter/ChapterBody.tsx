import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { memo, type ReactNode, useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation, useParams, useSearchParams } from 'react-router'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import { getDefaultFilter } from '../card/defaultFilter'
import { getFilterLabel } from '../card/filterLabel'
import { useFetchCard } from '../card/useFetchCard'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import type { Book, Chapter, Shelf } from '../shelf/libraryCards'
import '../../dsc/style/tabStrip.css'
import './ChapterBody.css'
import { ChapterBodyHeader } from './ChapterBodyHeader'
import { ChapterFeed } from './ChapterFeed'
import { ARCHIVED } from './ChapterMenu'
import { ChapterTitleBlock } from './ChapterTitleBlock'
import { chapterElementId, useCurrentChapter } from './CurrentChapterProvider'
import { type Tag, TagFilterList, TagFilterMenu } from './TagFilter'
import { useChapterSentinels } from './useChapterSentinels'

interface ChapterBodyProps extends Partial<PullDownToRefreshProps> {
  chapter?: Chapter
  book?: Book
  shelf?: Shelf
  /** Set if the page shows several chapters one below the other. */
  showTopSentinel?: boolean
  showBottomSentinel?: boolean
  /** The page already shows the chapter's title. */
  hideDelineator?: boolean
  /** Reserves space for the description and post box, which are shown in the page's header. */
  displayActionAreaPlaceholder?: boolean
}

/** A chapter with its description, post box and posts. */
export const ChapterBody = memo(function ChapterBody(props: ChapterBodyProps) {
  const { chapter, book, shelf, showTopSentinel, showBottomSentinel, hideDelineator, displayActionAreaPlaceholder } = props
  const { setCurrentChapter } = useCurrentChapter()
  const { topSentinel, bottomSentinel } = useChapterSentinels(() => setCurrentChapter(chapter?.url ?? ''))
  return (
    <article
      id={chapterElementId(chapter?.url)}
      className="chapter-body"
      onTouchStart={props.onTouchStart}
      onTouchMove={props.onTouchMove}
      onTouchEnd={props.onTouchEnd}
    >
      {showTopSentinel && <div ref={topSentinel} className="chapter-sentinel" />}
      {!hideDelineator && book && shelf && (
        <ChapterTitleBlock chapter={chapter} book={book} shelf={shelf} className="chapter-scroll-delineator" />
      )}
      {props.renderPullDownToRefresh?.()}
      {chapter ? (
        <ChapterPosts key={chapter._id} chapter={chapter}>
          <ChapterBodyHeader chapter={chapter} className={displayActionAreaPlaceholder ? 'placeholder' : ''} />
        </ChapterPosts>
      ) : (
        <MissingChapter />
      )}
      {showBottomSentinel && <div ref={bottomSentinel} className="chapter-sentinel at-end" />}
    </article>
  )
})

export const RefreshableChapterBody = withPullDownToRefresh(ChapterBody, true)

/** Redirects to the chapter's current book if it has been moved. */
function MissingChapter() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.chapter.chapterBody' })
  const { chapterId } = useParams()
  const { pathname } = useLocation()
  const { data, loading } = useFetchCard(chapterId)
  const currentPath = data?.cardByUrl?.reference?.href
  if (loading && !data) return <LoadingIndicator />
  if (currentPath && currentPath !== pathname) return <Navigate replace to={currentPath} />
  return (
    <EmptyState
      isPage
      type="nocontent"
      declaration={t('route_missing_declaration', 'No channel here')}
      instruction={t('chapter_missing_instruction', 'The collection is empty, or the channel has been moved or deleted.')}
    />
  )
}

/** Whether the URL asks for this chapter's archived posts. */
function useIsArchive({ url }: Chapter) {
  const { chapterId } = useParams()
  const [query] = useSearchParams()
  return query.has(ARCHIVED) && chapterId === url
}

/** The chapter's posts, with filters for their order and tags. `children` are shown above them. */
function ChapterPosts({ chapter, children }: { chapter: Chapter; children: ReactNode }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.chapter.chapterBody' })
  const { tagAggregation } = chapter.library_settings ?? {}
  const isArchive = useIsArchive(chapter)
  const [chosenSort, setChosenSort] = useState<FilterType>()
  const [activeTags, setActiveTags] = useState<readonly Tag[]>([])
  const defaultSort = getDefaultFilter(chapter)
  const offered = chapter.library_settings?.filterTypes
  const filterTypes = isArchive ? [...new Set([...(offered ?? [defaultSort]), FilterType.Archived])] : offered
  const requestedSort = chosenSort ?? (isArchive ? FilterType.Archived : undefined)
  const sortType = requestedSort && (!filterTypes || filterTypes.includes(requestedSort)) ? requestedSort : defaultSort
  const chapterSettings = useMemo(() => ({ ...chapter.library_settings, showTitle: chapter.showTitle }), [chapter])
  const tags = tagAggregation && tagAggregation.length > 1 ? tagAggregation : []

  return (
    <>
      <div className="chapter-top-menu">
        <SortButtons filterTypes={filterTypes ?? []} sortType={sortType} onChoose={setChosenSort} />
        {tags.length > 0 && <TagFilterMenu tags={tags} activeTags={activeTags} onChoose={(tag) => setActiveTags([...activeTags, tag])} />}
      </div>
      <TagFilterList activeTags={activeTags} onChoose={(tag) => setActiveTags(activeTags.filter(({ _id }) => _id !== tag._id))} />
      {children}
      <h2 className="out-of-sight">{t('posts', 'Posts')}</h2>
      <ErrorBoundary>
        <ChapterFeed
          currentTerminalUrl={chapter.url}
          sortType={sortType}
          tagFilters={activeTags}
          chapterSettings={chapterSettings}
          voteSettings={chapter.vote_settings}
          backgroundImage={chapter.media?.icon || getDefaultCoverImage(chapter.url || chapter.prompt)}
          gotoDefaultChapterSort={() => setChosenSort(defaultSort === FilterType.Vote ? FilterType.Top : defaultSort)}
          noContentToVoteOrSkip={() => chosenSort ?? setChosenSort(FilterType.Leaderboard)}
        />
      </ErrorBoundary>
    </>
  )
}

interface SortButtonsProps {
  filterTypes: readonly (FilterType | null | undefined)[]
  sortType: FilterType
  onChoose(sortType: FilterType): void
}

function SortButtons({ filterTypes, sortType, onChoose }: SortButtonsProps) {
  const { t } = useTranslation()
  if (filterTypes.length < 2) return null
  return (
    <div className="tab-strip" role="group" aria-label={t('common:imports.qvWeb.ui.components.chapter.chapterBody.order', 'Order')}>
      {filterTypes.map(
        (type) =>
          type && (
            <button key={type} type="button" aria-pressed={type === sortType} onClick={() => onChoose(type)}>
              {getFilterLabel(t, type)}
            </button>
          ),
      )}
    </div>
  )
}

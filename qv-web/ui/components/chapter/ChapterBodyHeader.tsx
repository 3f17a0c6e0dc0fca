import { useCurrentUser } from 'qv-core/client/currentUser'
import type { ChapterSettings } from '../card/contentCard'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { JoinToPost } from '../group/screens'
import './ChapterBodyHeader.css'
import { NewPostBox } from '../composer/NewPostBox'
import type { PostChapter } from '../composer/postChapter'

interface ChapterBodyHeaderProps {
  chapter: PostChapter & {
    description?: string | null
    library_settings: Pick<ChapterSettings, 'userCanPost' | 'allowPostbox'> | null | undefined
  }
  /** The chapter's URL, if the chapter was loaded without it. */
  feedUrl?: string | null
  /** Confirms posts with a toast. */
  showConfirmation?: boolean
  className?: string
}

/** The chapter's description and post box. */
export function ChapterBodyHeader({ chapter, feedUrl, showConfirmation, className = '' }: ChapterBodyHeaderProps) {
  const { currentUser } = useCurrentUser()
  const { userCanPost, allowPostbox } = chapter.library_settings ?? {}
  const canPost = userCanPost || (!currentUser && allowPostbox)
  const groupId = !canPost && allowPostbox && chapter.reference?.groupSource?._id
  if (!canPost && !groupId && !chapter.description) return null
  return (
    <section className={`chapter-body-header ${className}`}>
      {chapter.description && <p className="chapter-description">{chapter.description}</p>}
      {canPost && (
        <ErrorBoundary>
          <NewPostBox chapter={chapter} feedUrl={feedUrl} showConfirmation={showConfirmation} />
        </ErrorBoundary>
      )}
      {groupId && <JoinToPost groupId={groupId} />}
    </section>
  )
}

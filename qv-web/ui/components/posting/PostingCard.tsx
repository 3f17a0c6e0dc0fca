import { useCurrentUser } from 'qv-core/client/currentUser'
import { Button } from '../../dsc/button/Button'
import { Avatar } from '../../dsc/image/Avatar'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import type { ContentCard } from '../card/contentCard'
import { PostingAbout } from './PostingAbout'
import { PostingShareButtons } from './PostingShareButtons'
import { canApply, canWorkOnTasks, getLabels, getTaskCard, type Posting } from './posting'
import './posting.css'
import { usePostingActions } from './usePostingActions'

const BODY_LENGTH = 400

const getExcerpt = (body: string) => (body.length > BODY_LENGTH ? `${body.slice(0, BODY_LENGTH).trimEnd()}...` : body)

interface PostingCardProps {
  posting: Posting
  mobilizationCard: ContentCard
}

/** A short version of a posting, with a button to apply. */
export default function PostingCard({ posting, mobilizationCard }: PostingCardProps) {
  const { currentUser } = useCurrentUser()
  const actions = usePostingActions(posting, mobilizationCard)
  const { postingSettings, title, body, date, loggedInUserApplyStatus: applyStatus } = posting
  const isEditor = Boolean(posting.loggedInUserCanEdit)
  const context = { isLoggedIn: Boolean(currentUser), isEditor, applyStatus, status: postingSettings?.status }
  return (
    <section className="posting-card">
      <PostingAbout
        values={postingSettings?.postingData?.values}
        title={title}
        salary={postingSettings?.type === 'JOB' ? undefined : 'Volunteer'}
        postDate={date?.publish}
        status={postingSettings?.status}
      />
      {body && <MarkdownText text={getExcerpt(body)} />}
      <div className="posting-applicants">
        <PostingApplicantsBlock posting={posting} open={actions.openApplicants} />
        {isEditor && (
          <span>
            {postingSettings?.acceptedCount ?? 0} / {postingSettings?.totalPositionsCount ?? 1} Approved
          </span>
        )}
      </div>
      <footer>
        {canWorkOnTasks(context) && getTaskCard(posting)?.pledgeItems?.pledgeKeys?.length ? (
          <Button variant="secondary" size="small" title="View tasks" onClick={() => actions.openDetails('tasks')}>
            Tasks
          </Button>
        ) : null}
        <Button variant="secondary" size="small" title="View full posting" onClick={() => actions.openDetails('details')}>
          Details
        </Button>
        <PostingShareButtons {...actions} isBookmarked={mobilizationCard.isBookmarked} canBookmark={context.isLoggedIn && !isEditor} />
        {canApply(context) && (
          <Button size="small" onClick={actions.apply}>
            Apply
          </Button>
        )}
      </footer>
    </section>
  )
}

const MAX_APPLICANTS = 5

/** The number of applicants. Editors also see who they are. */
function PostingApplicantsBlock({ posting, open }: { posting: Posting; open(): void }) {
  const applications = posting.applicationItems?.applications ?? []
  const [one, many] = getLabels(posting.postingSettings?.type).count
  const text = `${applications.length} ${applications.length === 1 ? one : many}`
  if (!posting.loggedInUserCanEdit) return <span>{text}</span>
  return (
    <button type="button" title="View Applicants" onClick={open}>
      {applications.slice(0, MAX_APPLICANTS).map(({ _id, user }) => (
        <Avatar key={_id} name={user?.profile?.full_name} picture={user?.profile?.picture} size={32} />
      ))}
      <span>{text}</span>
    </button>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { type ContentCard, isAliasItem } from '../card/contentCard'
import { useFetchCard } from '../card/useFetchCard'
import { EditScreenTabs } from '../editing/EditScreenTabs'
import { FormDraft } from '../editing/FormDraft'
import { isPledgeReport } from '../pledge/pledge'
import { PledgeCardAdmin, PledgeTasks } from '../pledge/screens'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import { useDrawer } from '../sidebar/useDrawer'
import { EditPosting } from './EditPosting'
import { PostingAbout } from './PostingAbout'
import { PostingDetails } from './PostingDetails'
import { PostingShareButtons } from './PostingShareButtons'
import { PostingTasksForm } from './PostingTasksForm'
import { APPLY_STATUS_LABELS, canApply, getTaskCard, type Posting, showsDetails } from './posting'
import './posting.css'
import type { PostingOptions } from './screens'
import { usePostingActions } from './usePostingActions'

/** One posting in full. Reads the current version from the cache, because the drawer stays open while the posting changes. */
export default function PostingDetailsPanel({ options }: SidebarPanelProps<PostingOptions>) {
  const { postingCard, mobilizationCard, initialView, tab = 'details' } = options
  const { data, error, refetch } = useFetchCard(mobilizationCard.url)
  const card = data?.cardByUrl
  const posting = card?.mobilizationSettings?.efforts?.find((effort) => effort?.card?._id === postingCard?._id)?.card
  if (!card || !posting) return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator />
  return <PostingPanel key={posting._id} posting={posting} mobilizationCard={card} initialView={initialView} tab={tab} refetch={refetch} />
}

interface PostingPanelProps {
  posting: Posting
  mobilizationCard: ContentCard
  initialView: PostingOptions['initialView']
  tab: 'tasks' | 'details'
  refetch(): Promise<unknown>
}

function PostingPanel({ posting, mobilizationCard, initialView, tab, refetch }: PostingPanelProps) {
  const { currentUser } = useCurrentUser()
  const { closeDrawer } = useDrawer()
  const actions = usePostingActions(posting, mobilizationCard)
  const [view, setView] = useState(initialView)
  const { postingSettings, date, loggedInUserApplyStatus: applyStatus } = posting
  const values = postingSettings?.postingData?.values
  const isEditor = Boolean(posting.loggedInUserCanEdit)
  const context = { isLoggedIn: Boolean(currentUser), isEditor, applyStatus, status: postingSettings?.status }
  const hasTasks = Boolean(getTaskCard(posting)?.pledgeItems?.pledgeKeys?.length)
  const statusLabel = !isEditor && applyStatus && APPLY_STATUS_LABELS[applyStatus]

  function close() {
    // The panel stays mounted while the drawer slides out. If the user opens it again meanwhile, it shows the details.
    setView('details')
    closeDrawer()
  }
  if (view === 'edit')
    return (
      <FormDraft type="edit" draftKey={mobilizationCard._id}>
        <EditPosting posting={posting} mobilizationCard={mobilizationCard} close={close} />
      </FormDraft>
    )
  if (view === 'tasks')
    return (
      <FormDraft type="tasks" draftKey={posting._id}>
        <PostingTasksForm posting={posting} close={close} />
      </FormDraft>
    )

  const details = <PostingDetails values={values} />
  return (
    <article className="posting-panel">
      <PostingAbout values={values} postDate={date?.publish} />
      <div className="posting-panel-actions">
        {canApply(context) && (
          <Button title="Apply to Posting" onClick={actions.apply}>
            Apply
          </Button>
        )}
        {statusLabel && (
          <Button variant="secondary" title="Your application status" onClick={actions.openOwnApplication}>
            {statusLabel}
          </Button>
        )}
        {isEditor && (
          <>
            <Button variant="secondary" size="small" onClick={() => setView('tasks')}>
              {hasTasks ? 'Edit Tasks' : 'Create Task'}
            </Button>
            <Button variant="secondary" size="small" onClick={() => setView('edit')}>
              Edit Posting
            </Button>
          </>
        )}
        <PostingShareButtons
          {...actions}
          isBookmarked={mobilizationCard.isBookmarked}
          canBookmark={context.isLoggedIn}
          bookmarkTitle="Add to Bookmarks"
        />
      </div>
      {!showsDetails(context) ? null : hasTasks ? (
        <EditScreenTabs
          defaultTab={tab}
          tabs={[
            { id: 'tasks', label: 'TASKS', render: () => <PostingTaskList posting={posting} refetch={refetch} /> },
            { id: 'details', label: 'DETAILS', render: () => details },
          ]}
        />
      ) : (
        details
      )}
    </article>
  )
}

/** The tasks of a posting, or their statistics. */
function PostingTaskList({ posting, refetch }: Pick<PostingPanelProps, 'posting' | 'refetch'>) {
  const { currentUser } = useCurrentUser()
  const isEditor = Boolean(posting.loggedInUserCanEdit)
  return posting.aliases?.filter(isAliasItem).map((alias) => {
    if (!alias.item?.pledgeItems) return null
    return isPledgeReport(alias) ? (
      <PledgeCardAdmin key={`${alias.url} numbers`} alias={alias} currentUser={currentUser} isEditor={isEditor} />
    ) : (
      <PledgeTasks key={alias.url} item={alias.item} isEditor={isEditor} isOfPosting cardRefetch={refetch} />
    )
  })
}

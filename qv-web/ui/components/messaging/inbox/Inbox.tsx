import type { CurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../../dsc/refresh/withPullDownToRefresh'
import { PagedList } from '../../generic/PagedList'
import { useErrorToast } from '../../generic/useErrorToast'
import './Inbox.css'
import { InboxThreadRow } from './InboxThreadRow'
import { useInbox } from './useInbox'

interface InboxProps {
  currentUser: CurrentUser | null | undefined
  openThreadId: string | undefined
}

interface InboxListProps extends InboxProps, PullDownToRefreshProps {
  inbox: ReturnType<typeof useInbox>
}

function InboxList({ currentUser, openThreadId, inbox, onTouchStart, onTouchMove, onTouchEnd, renderPullDownToRefresh }: InboxListProps) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr.no_messages' })
  const empty = {
    declaration: t('declaration', 'No messages yet'),
    instruction: t('instruction_two', 'Start a conversation with somebody you know.'),
  }
  return (
    <div className="inbox-scroll" onTouchStart={onTouchStart} onTouchMove={onTouchMove} onTouchEnd={(event) => onTouchEnd(event)}>
      {renderPullDownToRefresh()}
      <PagedList list={inbox} empty={empty} skeleton={<LoadingIndicator shape="rows" />}>
        {(threads) => (
          <ul className="inbox-rows">
            {currentUser &&
              threads.map((thread) => (
                <InboxThreadRow key={thread._id} message={thread} currentUser={currentUser} isOpen={thread._id === openThreadId} />
              ))}
          </ul>
        )}
      </PagedList>
    </div>
  )
}

const RefreshableList = withPullDownToRefresh(InboxList, true)

export function Inbox(props: InboxProps) {
  const inbox = useInbox(props.currentUser?._id)
  const showError = useErrorToast()
  return (
    <>
      <LoaderBar isLoading={inbox.isLoading} />
      <RefreshableList {...props} inbox={inbox} refetch={() => inbox.refetch().catch(showError)} />
    </>
  )
}

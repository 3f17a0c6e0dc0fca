import type { CurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../../dsc/refresh/withPullDownToRefresh'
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
  const { threads, loading, setLast } = inbox
  return (
    <div className="inbox-scroll" onTouchStart={onTouchStart} onTouchMove={onTouchMove} onTouchEnd={(event) => onTouchEnd(event)}>
      {renderPullDownToRefresh()}
      {currentUser && threads.length > 0 ? (
        <ul className="inbox-rows">
          {threads.map((thread, index) => (
            <InboxThreadRow
              key={thread._id}
              ref={index === threads.length - 1 ? setLast : undefined}
              message={thread}
              currentUser={currentUser}
              isOpen={thread._id === openThreadId}
            />
          ))}
        </ul>
      ) : (
        !loading && (
          <EmptyState
            type="nocontent"
            declaration={t('declaration', 'No messages yet')}
            instruction={t('instruction_two', 'Start a conversation with somebody you know.')}
          />
        )
      )}
      {loading && <LoadingIndicator size="small" />}
    </div>
  )
}

const RefreshableList = withPullDownToRefresh(InboxList, true)

/** The list of conversations. */
export function Inbox(props: InboxProps) {
  const inbox = useInbox(props.currentUser?._id)
  const [refresh, setRefresh] = useState<{ isLoading: boolean; error?: Error }>({ isLoading: false })

  async function refetch() {
    setRefresh({ isLoading: true })
    try {
      await inbox.refetch()
      setRefresh({ isLoading: false })
    } catch (error) {
      setRefresh({ isLoading: false, error: error as Error })
    }
  }
  return (
    <>
      <LoaderBar isLoading={inbox.loading || refresh.isLoading} error={inbox.error ?? refresh.error} />
      <RefreshableList {...props} inbox={inbox} refetch={refetch} />
    </>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import type { ContentCard } from '../card/contentCard'
import { useInbox } from './inbox/useInbox'
import { ShareToThreadItem } from './ShareToThreadItem'
import './ShareToThreadList.css'

/** The conversations into which a card can be sent. */
export default function ShareToThreadList({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { threads, loading, error, setLast } = useInbox(currentUser?._id)
  return (
    <section className="share-to-thread">
      <LoaderBar isLoading={loading} error={error} />
      <h2>{t('common:imports.qvWeb.ui.components.messaging.messages', 'Messages')}</h2>
      {threads.length === 0 && !loading && (
        <EmptyState type="nocontent" declaration={t('common:global.introContentErr.no_messages.declaration', 'No messages yet')} />
      )}
      <ul>
        {threads.map((thread, index) => (
          <ShareToThreadItem key={thread._id} ref={index === threads.length - 1 ? setLast : undefined} card={card} data={thread} />
        ))}
      </ul>
    </section>
  )
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import type { ContentCard } from '../card/contentCard'
import { PagedList } from '../generic/PagedList'
import { useInbox } from './inbox/useInbox'
import { ShareToThreadItem } from './ShareToThreadItem'
import './ShareToThreadList.css'

/** The conversations to which a card can be sent. */
export default function ShareToThreadList({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const inbox = useInbox(currentUser?._id)
  return (
    <section className="share-to-thread">
      <h2>{t('common:imports.qvWeb.ui.components.messaging.messages', 'Messages')}</h2>
      <PagedList list={inbox} empty={{ declaration: t('common:global.introContentErr.no_messages.declaration', 'No messages yet') }}>
        {(threads) => (
          <ul>
            {threads.map((thread) => (
              <ShareToThreadItem key={thread._id} card={card} data={thread} />
            ))}
          </ul>
        )}
      </PagedList>
    </section>
  )
}

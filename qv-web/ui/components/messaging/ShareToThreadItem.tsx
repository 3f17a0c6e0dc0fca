import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { SendIcon } from '../../dsc/icons'
import { Row, RowLink } from '../../dsc/list/Row'
import { useModal } from '../../dsc/overlay/useModal'
import type { ContentCard } from '../card/contentCard'
import { useMessageDrafts } from './messageDraft'
import { getThreadAppearance } from './threadAppearance'

interface ShareToThreadItemProps {
  card: ContentCard
  data: MessageThreadFragment
}

/** Opens a conversation with the card attached to its draft. Text that was already typed there is kept. */
export function ShareToThreadItem({ card, data: thread }: ShareToThreadItemProps) {
  const { currentUser } = useCurrentUser()
  const { closeAllModals } = useModal()
  const getDraft = useMessageDrafts()
  const { name, picture } = getThreadAppearance(thread, currentUser?._id)

  function share() {
    closeAllModals()
    getDraft(thread._id).setAttachment({ type: 'content-card', card })
  }
  return (
    <Row element="li" avatar={{ name, picture }} end={<SendIcon size={18} />}>
      <RowLink to={`/messages/${thread._id}`} onClick={share}>
        {name}
      </RowLink>
    </Row>
  )
}

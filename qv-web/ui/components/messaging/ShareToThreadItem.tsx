import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { Link } from 'react-router'
import { SendIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { useModal } from '../../dsc/overlay/useModal'
import type { ContentCard } from '../card/contentCard'
import { useMessageDrafts } from './messageDraft'
import { getThreadLook } from './threadLook'

interface ShareToThreadItemProps {
  card: ContentCard
  data: MessageThreadFragment
}

/** Opens a conversation with the card ready to be sent. What was being written there stays. */
export function ShareToThreadItem({ card, data: thread }: ShareToThreadItemProps) {
  const { currentUser } = useCurrentUser()
  const { closeAllModals } = useModal()
  const getDraft = useMessageDrafts()
  const { name, picture, cover } = getThreadLook(thread, currentUser?._id)

  function share() {
    closeAllModals()
    getDraft(thread._id).setAttachment({ type: 'content-card', card })
  }
  return (
    <li>
      <Link to={`/messages/${thread._id}`} className="share-to-thread-item" onClick={share}>
        <Avatar name={name} picture={picture} cover={cover} />
        <span>{name}</span>
        <SendIcon size={18} />
      </Link>
    </li>
  )
}

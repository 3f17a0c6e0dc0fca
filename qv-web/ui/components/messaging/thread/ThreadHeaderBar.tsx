import { useCurrentUser } from 'qv-core/client/currentUser'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useTranslation } from 'react-i18next'
import { Link, useLocation } from 'react-router'
import { ArrowLeftIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { useModal } from '../../../dsc/overlay/useModal'
import { isMobileLayout } from '../../../dsc/style/layout'
import { ProfileQuickView } from '../../social/screens'
import { useThreadMenu } from '../inbox/useThreadMenu'
import { useMessagingActions } from '../MessagingProvider'
import { getOtherPeople, getThreadHeader, isParticipant, type ThreadAppearance } from '../threadAppearance'
import './ThreadHeaderBar.css'

export function ThreadHeaderBar({ thread }: { thread: MessageThreadFragment | undefined }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const handleTitleClick = useTitleClick(thread)
  // A conversation that was just started from a person's menu isn't loaded yet.
  const otherUser = useLocation().state?.otherUser?.profile as { full_name?: string; picture?: string } | undefined
  const look = thread
    ? getThreadHeader(thread, currentUser?._id)
    : otherUser && { name: otherUser.full_name ?? '', picture: otherUser.picture }

  // On a phone, the conversation is the whole page.
  const Heading = isMobileLayout() ? 'h1' : 'h2'

  return (
    <header className="thread-header">
      <Link
        to="/messages"
        className="thread-back"
        aria-label={t('common:imports.qvWeb.ui.components.messaging.back_to_inbox', 'Back to Inbox')}
      >
        <ArrowLeftIcon size={22} />
      </Link>
      <Heading>{look && <ThreadTitle {...look} isGroup={Boolean(thread?.group)} onPress={handleTitleClick} />}</Heading>
      {thread && currentUser && isParticipant(thread, currentUser._id) && <ThreadMenu thread={thread} />}
    </header>
  )
}

const ThreadMenu = ({ thread }: { thread: MessageThreadFragment }) => <DropdownMenu menuList={useThreadMenu(thread)} />

interface ThreadTitleProps extends ThreadAppearance {
  memberCount?: number
  isGroup: boolean
  onPress?: () => void
}

function ThreadTitle({ name, picture, memberCount, isGroup, onPress }: ThreadTitleProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging' })
  const content = (
    <>
      <Avatar name={name} picture={picture} />
      <span className="thread-title-text">
        <strong>
          <span>{name}</span>
          {isGroup && <span className="thread-group-tag">{t('group_tag', 'Group')}</span>}
        </strong>
        {memberCount && (
          <small>
            {memberCount} {t('members', 'people')}
          </small>
        )}
      </span>
    </>
  )
  return onPress ? (
    <button type="button" className="thread-title" onClick={onPress}>
      {content}
    </button>
  ) : (
    <div className="thread-title">{content}</div>
  )
}

/** What a click on the title does: open the profile of the group or the other person, or the form of a conversation with several people. */
function useTitleClick(thread: MessageThreadFragment | undefined) {
  const { currentUser } = useCurrentUser()
  const { setMessageOverlay } = useMessagingActions()
  const { newModal } = useModal()
  if (!thread) return undefined
  const others = getOtherPeople(thread, currentUser?._id)
  if (thread.group) return () => newModal(<ProfileQuickView group={thread.group} />)
  if (others.length === 1) return () => newModal(<ProfileQuickView user={others[0]} />)
  return others.length > 1 ? () => setMessageOverlay('edit') : undefined
}

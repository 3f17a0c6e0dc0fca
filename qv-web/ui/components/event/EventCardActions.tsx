import { useBookmarkCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useBookmarkEventGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { UpdateCardContainer } from '../card/screens'
import { useAction } from '../generic/useAction'
import './EventCardActions.css'
import type { ListedEvent } from './EventCard'
import { useEditEventGroupForm } from './useEditEventGroupForm'

/** Bookmarks or edits an event. */
export function EventCardActions({ event }: { event: ListedEvent }) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { openEditEventGroupForm } = useEditEventGroupForm()
  const [bookmarkCard] = useBookmarkCardMutation()
  const [bookmarkGroup] = useBookmarkEventGroupMutation()
  const isGroup = event.__typename === 'Group'
  const remove = event.isBookmarked || undefined

  const [bookmark] = useAction(() =>
    isGroup
      ? bookmarkGroup({ variables: { groupId: event._id, remove } })
      : bookmarkCard({ variables: { cardUrl: event.url ?? '', remove } }),
  )
  const edit = () =>
    isGroup
      ? openEditEventGroupForm('overview', event)
      : newModal(({ close }) => <UpdateCardContainer card={event} close={close} />, { widen: true }, FULL_SCREEN)

  const menuList = [
    ...((isGroup ? event.currentUserIsAdmin : event.loggedInUserCanEdit)
      ? [{ id: 1, title: t('common:edit_event', 'Edit Event'), iconKey: 'Edit', onClick: edit }]
      : []),
    event.isBookmarked
      ? { id: 2, title: t('common:remove_bookmark', 'Remove Bookmark'), iconKey: 'Remove Bookmark', onClick: () => bookmark() }
      : { id: 2, title: t('common:bookmark', 'Bookmark'), iconKey: 'Bookmark', onClick: () => bookmark() },
  ]
  return (
    <footer className="event-card-actions">
      <DropdownMenu menuList={menuList} />
    </footer>
  )
}

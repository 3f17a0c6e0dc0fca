import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { Collection, NotificationLevel, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { useDeleteMessageThreadMutation, useUpdateMessageThreadMutation } from 'qv-core/graphql/message/generated/mutations'
import { useBulkSetUserNotificationSettingsMutation } from 'qv-core/graphql/notification/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { useAction } from '../../generic/useAction'
import { useShareHelper } from '../../generic/useShareHelper'
import { getMuteSettings, getUnmuteSettings } from '../../notification/muteSettings'
import { useQuickLinkItem } from '../../social/useQuickLinkItem'
import { evictThread, setThreadLevel } from '../cachedThreads'
import { getOtherPeople } from '../threadAppearance'
import { getThreadActions, type ThreadAction } from './threadActions'

/** Returns a function that builds the conversation's menu when it is opened. */
export function useThreadMenu(thread: MessageThreadFragment): () => MenuItem[] {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.message.quick_menu' })
  const navigate = useNavigate()
  const { currentUser } = useCurrentUser()
  const { handleShareLink } = useShareHelper()
  const getQuickLinkItem = useQuickLinkItem()
  const snooze = useSnooze(thread)
  const { leave, remove } = useThreadRemoval(thread)

  return () => {
    const { _id } = thread
    const shareInvitation = () => handleShareLink(getShareUrl(`/messages/join/${_id}`), '', '', 'Invite link copied to clipboard.')

    // Translations without texts for "mute" fall back to the ones for "snooze".
    const entries: Record<ThreadAction, MenuItem | MenuItem[]> = {
      edit: { id: 1, title: t('edit', 'Edit'), iconKey: 'Edit', onClick: () => navigate(`/messages/edit/${_id}`) },
      unsnooze: { id: 2, title: t(['unmute', 'unsnooze'], 'Turn notifications on'), iconKey: 'Unsnooze', onClick: () => snooze(false) },
      snooze: { id: 2, title: t(['mute', 'snooze'], 'Mute'), iconKey: 'Snooze for 24 hours', onClick: () => snooze(true) },
      quickLink: getQuickLinkItem(thread),
      invite: { id: 5, title: t('invite_members', 'Invite Members'), iconKey: 'Invite User', onClick: shareInvitation },
      leave: { id: 3, title: t('leave_conversation', 'Leave conversation'), iconKey: 'Leave conversation', onClick: leave },
      delete: { id: 4, title: t('delete', 'Delete'), iconKey: 'Delete', onClick: remove },
    }
    return getThreadActions(thread, currentUser?._id).flatMap((action) => entries[action])
  }
}

function useSnooze({ _id }: MessageThreadFragment) {
  const { cache } = useApolloClient()
  const { currentUser } = useCurrentUser()
  const [setLevels] = useBulkSetUserNotificationSettingsMutation()
  const [change] = useAction(async (isMuted: boolean) => {
    const record = { category: NotificationType.NewMessage, _id, collection: Collection.MessageThread }
    const settings = isMuted ? getMuteSettings(record) : getUnmuteSettings(record, currentUser?.notificationSettings)
    await setLevels({ variables: { settings: { settings } } })
    setThreadLevel(cache, _id, isMuted ? NotificationLevel.Off : NotificationLevel.On)
  })
  return change
}

/** Leaves or deletes a conversation. If it is open, the user returns to the inbox. */
function useThreadRemoval(thread: MessageThreadFragment) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.message' })
  const { cache } = useApolloClient()
  const navigate = useNavigate()
  const { currentUser } = useCurrentUser()
  const [updateThread] = useUpdateMessageThreadMutation()
  const [deleteThread] = useDeleteMessageThreadMutation()
  const threadId = thread._id

  function removeFromInbox() {
    if (location.pathname.endsWith(threadId)) navigate('/messages')
    evictThread(cache, threadId)
  }
  const participants = getOtherPeople(thread, currentUser?._id).map(({ _id }) => _id)
  const [leave] = useAction(() => updateThread({ variables: { input: { threadId, participants } } }).then(removeFromInbox), {
    confirm: () => t('confirm_leave', 'Leave this conversation?'),
    confirmLabel: t('leave', 'Leave'),
  })
  const [remove] = useAction(() => deleteThread({ variables: { threadId } }).then(removeFromInbox), {
    confirm: () =>
      t(
        'confirm_delete',
        'Delete this conversation? If you started it, it will be deleted for everyone. Otherwise it only disappears from your list.',
      ),
    confirmLabel: t('delete', 'Delete'),
    isDestructive: true,
  })
  return { leave, remove }
}

import { useUpdateHasUnreadMessagesBatchMutation } from 'qv-core/graphql/message/generated/mutations'
import { GetUserMessageThreads, useGetUserMessageThreadsQuery } from 'qv-core/graphql/message/generated/queries'
import { UNREAD_THREADS } from 'qv-core/utilities/constants/unreadThreads'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CheckmarkIcon } from '../../../dsc/icons'
import { useAction } from '../../generic/useAction'
import { hasUnreadMessages } from '../threadAppearance'

export function MarkAllReadButton({ userId }: { userId: string }) {
  const { t } = useTranslation()
  const { data } = useGetUserMessageThreadsQuery({
    variables: { userId, ...UNREAD_THREADS },
    refetchWritePolicy: 'merge',
  })
  const [markRead] = useUpdateHasUnreadMessagesBatchMutation({
    refetchQueries: [GetUserMessageThreads],
    awaitRefetchQueries: true,
  })
  const unread = data?.getUserMessageThreads?.threads?.filter((thread) => hasUnreadMessages(thread, userId)) ?? []
  const [markAllRead, { isRunning }] = useAction(() =>
    markRead({ variables: { threadIds: unread.map(({ _id }) => _id), userId, hasUnreadMessages: false } }),
  )
  if (unread.length === 0) return null
  return (
    <Button variant="quiet" size="small" icon={<CheckmarkIcon size={16} />} loading={isRunning} onClick={markAllRead}>
      {t('common:imports.qvWeb.ui.components.messaging.mark_all_as_read', 'Mark all as read')}
    </Button>
  )
}

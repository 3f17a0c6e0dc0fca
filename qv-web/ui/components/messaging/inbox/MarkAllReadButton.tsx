import { useUpdateHasUnreadMessagesBatchMutation } from 'qv-core/graphql/message/generated/mutations'
import { GetUserMessageThreads, useGetUserMessageThreadsQuery } from 'qv-core/graphql/message/generated/queries'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CheckmarkIcon } from '../../../dsc/icons'
import { hasUnreadMessages } from '../threadLook'

export function MarkAllReadButton({ userId }: { userId: string }) {
  const { t } = useTranslation()
  const { data } = useGetUserMessageThreadsQuery({
    variables: { userId, hasUnreadMessages: true },
  })
  const [markRead, { loading }] = useUpdateHasUnreadMessagesBatchMutation({
    refetchQueries: [GetUserMessageThreads],
    awaitRefetchQueries: true,
  })
  const unread = data?.getUserMessageThreads?.threads?.filter((thread) => hasUnreadMessages(thread, userId)) ?? []
  if (unread.length === 0) return null

  const variables = { threadIds: unread.map(({ _id }) => _id), userId, hasUnreadMessages: false }
  return (
    <Button
      variant="quiet"
      size="small"
      icon={<CheckmarkIcon size={16} />}
      loading={loading}
      onClick={() => markRead({ variables }).catch(() => undefined)}
    >
      {t('common:imports.qvWeb.ui.components.messaging.mark_all_as_read', 'Mark all as read')}
    </Button>
  )
}

import type { CurrentUser } from 'qv-core/client/currentUser'
import { useReconnection } from 'qv-core/client/reconnection'
import { useGetUserMessageThreadsQuery } from 'qv-core/graphql/message/generated/queries'
import { OnNewMessageOnThread } from 'qv-core/graphql/message/generated/subscriptions'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { useAppResume } from 'qv-core/services/useAppResume'
import { UNREAD_THREADS } from 'qv-core/utilities/constants/unreadThreads'
import { useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { ChatIcon } from '../../dsc/icons'
import { useNavigationState } from './NavigationState'
import { SecondaryNavButton } from './SecondaryNavButton'

interface MessagesNavButtonProps {
  currentUser: CurrentUser
  showMobile: boolean
  showDesktop: boolean
  onClick(): void
}

export function MessagesNavButton({ currentUser, onClick, ...layouts }: MessagesNavButtonProps) {
  const { t } = useTranslation()
  const { closeSlideMenu } = useNavigationState()
  const count = useUnreadThreads(currentUser._id)

  function press() {
    onClick()
    closeSlideMenu()
  }
  return (
    <SecondaryNavButton
      {...layouts}
      to="/messages"
      label={t('common:messages', 'Messages')}
      icon={<ChatIcon size={22} />}
      count={count}
      onClick={press}
    />
  )
}

/** The number of conversations with unread messages, updated as messages arrive. */
function useUnreadThreads(userId: string) {
  const { data, client, refetch, subscribeToMore } = useGetUserMessageThreadsQuery({
    variables: { userId, ...UNREAD_THREADS },
    // These threads come without messages, so overwriting the cached ones would remove the inbox's previews.
    refetchWritePolicy: 'merge',
  })
  useAppResume(refetch)
  useReconnection(() => void refetch().catch(() => undefined))

  useEffect(
    () =>
      subscribeToMore({
        document: OnNewMessageOnThread,
        variables: { userId },
        updateQuery(_previous, { complete, previousData, subscriptionData }) {
          const thread = subscriptionData.data?.newMessageOnThread
          const page = complete && previousData.getUserMessageThreads
          if (!thread || !page || page.threads?.some(({ _id }) => _id === thread._id)) return undefined
          return { ...previousData, getUserMessageThreads: { ...page, threads: [...(page.threads ?? []), thread] } }
        },
      }),
    [subscribeToMore, userId],
  )

  useEffect(() => {
    if (data) pushUtilities.refreshBadge(client, userId)
  }, [data, client, userId])

  const threads = data?.getUserMessageThreads?.threads ?? []
  return threads.filter(({ participants }) =>
    participants?.some(({ user, hasUnreadMessages }) => user?._id === userId && hasUnreadMessages),
  ).length
}

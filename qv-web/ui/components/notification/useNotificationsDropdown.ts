import { useGetNotificationsForLoggedInUserQuery } from 'qv-core/graphql/notification/generated/queries'
import { useOnUnreadNotificationsSubscription } from 'qv-core/graphql/notification/generated/subscriptions'
import { useRef, useState } from 'react'
import { useOutsideClick } from '../../dsc/menu/useOutsideClick'
import { useNotifications } from './useNotifications'

/** The class of menus that are rendered outside the dropdown but belong to it. */
export const ITEM_DROPDOWN = 'item-dropdown'

const PAGE_SIZE = 10

/** The latest notifications, for the bell icon. */
export function useNotificationsDropdown() {
  const query = useGetNotificationsForLoggedInUserQuery({ fetchPolicy: 'network-only', notifyOnNetworkStatusChange: true })
  const { notifications, ...others } = useNotifications(query)
  // Keeps the unread count current when notifications are read on another device.
  useOnUnreadNotificationsSubscription({
    onData({ client, data }) {
      const unread = data.data?.unreadNotifications
      if (unread) client.cache.modify({ fields: { unreadNotificationCount: () => unread.count } })
    },
  })
  const list = {
    items: query.data && notifications.slice(0, PAGE_SIZE),
    isLoading: query.loading,
    error: query.error,
    refetch: query.refetch,
  }
  const [toggleNotifications, setToggleNotifications] = useState(false)
  const notificationRef = useRef<HTMLDivElement>(null)
  useOutsideClick([notificationRef], () => setToggleNotifications(false), `.${ITEM_DROPDOWN}`)
  return { ...others, list, toggleNotifications, handleToggle: () => setToggleNotifications(!toggleNotifications), notificationRef }
}

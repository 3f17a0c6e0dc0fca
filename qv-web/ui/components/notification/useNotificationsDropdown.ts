import { useGetNotificationsForLoggedInUserQuery } from 'qv-core/graphql/notification/generated/queries'
import { useRef, useState } from 'react'
import { useOutsideClick } from '../../dsc/menu/useOutsideClick'
import { useNotifications } from './useNotifications'

/** The class of menus that open outside the dropdown and belong to it. */
export const ITEM_DROPDOWN = 'item-dropdown'

/** The newest notifications, for the navigation's bell. */
export function useNotificationsDropdown() {
  const query = useGetNotificationsForLoggedInUserQuery({ fetchPolicy: 'network-only', notifyOnNetworkStatusChange: true })
  const { refetch: _refetch, ...notifications } = useNotifications(query)
  const [toggleNotifications, setToggleNotifications] = useState(false)
  const notificationRef = useRef<HTMLDivElement>(null)
  useOutsideClick([notificationRef], () => setToggleNotifications(false), `.${ITEM_DROPDOWN}`)
  return { ...notifications, toggleNotifications, handleToggle: () => setToggleNotifications(!toggleNotifications), notificationRef }
}

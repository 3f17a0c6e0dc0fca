import { useApolloClient } from '@apollo/client/react'
import type { CurrentUser } from 'qv-core/client/currentUser'
import { canPush } from 'qv-core/services/push/firebase'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { BellIcon } from '../../dsc/icons'
import { NotificationGroupRow } from './NotificationGroupRow'
import './NotificationSettingsPanel.css'
import { NOTIFICATION_GROUPS } from './notificationSettings'

/** What the user is notified about, and how. */
export function NotificationSettingsPanel({ user }: { user: CurrentUser }) {
  const client = useApolloClient()
  const [openGroup, setOpenGroup] = useState<string>()
  return (
    <section className="notification-settings">
      <header>
        <h2>Notifications</h2>
        {canPush() && (
          <Button
            variant="secondary"
            size="small"
            className="desktop-only"
            icon={<BellIcon size={16} />}
            onClick={() => pushUtilities.syncDesktopPushToken(client)}
          >
            Enable Desktop Notifications
          </Button>
        )}
      </header>
      <div className="notification-settings-columns" aria-hidden="true">
        <span>Push</span>
        <span>In the app</span>
        <span>All</span>
      </div>
      <ul>
        {NOTIFICATION_GROUPS.map((group) => (
          <NotificationGroupRow
            key={group.id}
            {...group}
            settings={user.notificationSettings}
            isExpanded={group.id === openGroup}
            onExpand={(isExpanded) => setOpenGroup(isExpanded ? group.id : undefined)}
          />
        ))}
      </ul>
    </section>
  )
}

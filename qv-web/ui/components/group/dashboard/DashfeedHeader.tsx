import { IconButton } from '../../../dsc/button/IconButton'
import { PencilIcon, PlusIcon, PreferencesIcon } from '../../../dsc/icons'
import type { Group } from '../group'
import { useGroupText } from '../groupText'
import './DashfeedHeader.css'
import { DASHBOARD, type DashfeedType } from './dashfeed'

interface DashfeedHeaderProps {
  group: Group
  feedType: DashfeedType
  handleDashfeedSwitch(): void
  handleOpenModal(modal: 'settings' | 'postbox'): void
}

/** Lets admins switch between the dashboards and edit them. */
export function DashfeedHeader({ group, feedType, handleDashfeedSwitch, handleOpenModal }: DashfeedHeaderProps) {
  const text = useGroupText(group)
  return (
    <header className="edit-dashboard-header">
      <button type="button" className="feed-switch" onClick={handleDashfeedSwitch}>
        <PreferencesIcon size={18} />
        <h2>
          {feedType === DASHBOARD
            ? text('members_dashboard', ['Members dashboard', 'Guests dashboard'])
            : text('public_dashboard', 'Public dashboard')}
        </h2>
      </button>
      <IconButton label="Edit dashfeed settings" size="small" onClick={() => handleOpenModal('settings')}>
        <PencilIcon size={18} />
      </IconButton>
      <IconButton label="Add post to dashfeed" size="small" variant="secondary" onClick={() => handleOpenModal('postbox')}>
        <PlusIcon size={18} />
      </IconButton>
    </header>
  )
}

import { useLocation } from 'react-router'
import { OwnProfilePhoto } from '../../components/profile/ProfilePhoto'
import type { PageProps } from '../pageProps'
import './Account.css'
import { AccountNav, BLOCKED_PEOPLE, NOTIFICATION_SETTINGS } from './AccountNav'
import { BlockedPeople } from './BlockedPeople'
import { NotificationSettingsPanel } from './NotificationSettingsPanel'

export default function Account({ loggedInUser }: PageProps) {
  const { pathname } = useLocation()
  if (!loggedInUser) return null
  return (
    <div className="account-page">
      <section className="account-card">
        <OwnProfilePhoto person={loggedInUser} />
        <h1 dir="auto">{loggedInUser.profile?.full_name}</h1>
        <AccountNav />
      </section>
      {pathname === NOTIFICATION_SETTINGS && <NotificationSettingsPanel user={loggedInUser} />}
      {pathname === BLOCKED_PEOPLE && <BlockedPeople />}
    </div>
  )
}

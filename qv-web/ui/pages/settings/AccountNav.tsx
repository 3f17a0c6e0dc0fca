import { NavLink } from 'react-router'

interface Section {
  title: string
  /** Undefined if the section isn't available yet. */
  path?: string
}

export const NOTIFICATION_SETTINGS = '/settings/notifications'
export const BLOCKED_PEOPLE = '/settings/blocked'

const SECTIONS: Section[] = [
  { title: 'Personal Details' },
  { title: 'Accounting' },
  { title: 'Transactions' },
  { title: 'Learning Apps' },
  { title: 'Security' },
  { title: 'Notifications', path: NOTIFICATION_SETTINGS },
  { title: 'Blocked People', path: BLOCKED_PEOPLE },
]

export const AccountNav = () => (
  <nav className="account-nav" aria-label="Settings">
    {SECTIONS.map(({ title, path }) =>
      path ? (
        <NavLink key={title} to={path}>
          {title}
        </NavLink>
      ) : (
        <span key={title}>{title}</span>
      ),
    )}
  </nav>
)

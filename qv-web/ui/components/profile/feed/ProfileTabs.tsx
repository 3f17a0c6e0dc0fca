import type { TFunction } from 'i18next'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { BookmarkIcon, CalendarIcon, CartIcon, type IconProps, PeopleIcon } from '../../../dsc/icons'
import { PROFILE_TABS, type ProfileTab } from './tabs'
import '../../../dsc/style/tabStrip.css'

interface OwnTab {
  tab: ProfileTab
  label(t: TFunction): string
  icon: ComponentType<IconProps>
}

const text = (key: string, english: string) => (t: TFunction) => t(`common:imports.qvWeb.ui.components.profile.profileFeed.${key}`, english)

const OWN_TABS: OwnTab[] = [
  { tab: PROFILE_TABS.CONNECTIONS, label: text('connections', 'Connections'), icon: PeopleIcon },
  { tab: PROFILE_TABS.BOOKMARKS, label: text('bookmarks', 'Bookmarks'), icon: BookmarkIcon },
  { tab: PROFILE_TABS.EVENTS, label: text('events', 'Events'), icon: CalendarIcon },
  { tab: PROFILE_TABS.PURCHASES, label: text('purchases', 'Purchases'), icon: CartIcon },
]

interface ProfileTabsProps {
  isOwn: boolean
  tab: ProfileTab
  onChoose(tab: ProfileTab): void
}

export function ProfileTabs({ isOwn, tab, onChoose }: ProfileTabsProps) {
  const { t } = useTranslation()
  const button = (value: ProfileTab) => ({ type: 'button' as const, 'aria-pressed': value === tab, onClick: () => onChoose(value) })
  return (
    <div className="profile-tabs tab-strip">
      <button {...button(PROFILE_TABS.FEED)}>{text('posts', 'Posts')(t)}</button>
      {isOwn &&
        OWN_TABS.map(({ tab: value, label, icon: Icon }) => (
          <button key={value} {...button(value)} title={label(t)}>
            <Icon size={18} />
            <span>{label(t)}</span>
          </button>
        ))}
    </div>
  )
}

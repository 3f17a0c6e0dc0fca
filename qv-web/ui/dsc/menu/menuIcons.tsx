import type { ComponentType } from 'react'
import {
  ArchiveIcon,
  BellIcon,
  BookmarkIcon,
  BriefcaseIcon,
  CalendarIcon,
  ChartIcon,
  ClockIcon,
  CloseIcon,
  CopyIcon,
  CreditCardIcon,
  FlagIcon,
  GridIcon,
  HashIcon,
  HeartIcon,
  LibraryIcon,
  ListIcon,
  MailIcon,
  PencilIcon,
  PeopleIcon,
  PersonAddIcon,
  PersonIcon,
  PlusIcon,
  PreferencesIcon,
  SearchIcon,
  SendIcon,
  ShareIcon,
  TicketIcon,
  TrashIcon,
} from '../icons'
import { Icon, type IconProps } from '../icons/Icon'

const MegaphoneIcon = (props: IconProps) => <Icon {...props} d="M4 10v4.2h3.2L17 19V5.2L7.2 10zM7.2 14.2l1.2 5.3h2.6l-1.1-4M20 10.2v3.8" />
const RocketIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M9 14.8c.5-5 3.4-9.3 10.5-10.3C18.5 11.6 14.2 14.5 9.2 15zM9.6 12.5 5.8 12.3 8.6 8.6l3-.3M11.5 14.4l.2 3.8 3.7-2.8.3-3M7.5 16.5 4.5 19.5M14.5 9.5h.01"
  />
)
const MoveIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M4 8.5V6.5A1.5 1.5 0 0 1 5.5 5h4l2 2.5h7A1.5 1.5 0 0 1 20 9v9a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 18v-1.5M3.5 12.8h9M9.8 10l2.8 2.8-2.8 2.8"
  />
)

const MENU_ICONS: [className: string, icon: ComponentType, keys: string[]][] = [
  ['edit', PencilIcon, ['Edit', 'Edit Profile', 'Edit Group Profile', 'Request Admin Role']],
  ['megaphone', MegaphoneIcon, ['Announcement']],
  ['channels', HashIcon, ['Channels']],
  ['job', BriefcaseIcon, ['Job']],
  ['volunteer', HeartIcon, ['Volunteer']],
  ['subgroup', PeopleIcon, ['Subgroup']],
  ['checklist', ListIcon, ['Checklist']],
  ['shelf', LibraryIcon, ['Shelf']],
  ['delete', TrashIcon, ['Delete', 'Deactivate']],
  ['flag', FlagIcon, ['Report']],
  ['duplicate', CopyIcon, ['Clone', 'Duplicate']],
  ['analytics', ChartIcon, ['Analytics']],
  ['invite-user', PersonAddIcon, ['Invite User']],
  [
    'plus',
    PlusIcon,
    [
      'Follow',
      'Accept Connection Request',
      'Request Connection',
      'Subscribe',
      'Create',
      'Plus',
      'Join Group',
      'Request Membership',
      'Request to Join',
      'Accept Invite',
      'plus',
    ],
  ],
  ['airplane', SendIcon, ['Airplane']],
  [
    'x',
    CloseIcon,
    [
      'Unfollow',
      'Disconnect',
      'Cancel Connection Request',
      'Reject Connection Request',
      'Unsubscribe',
      'Logout',
      'Stop Live',
      'Join Request Pending',
      'Remove from group',
      'Remove as admin',
      'Leave conversation',
      'Leave group',
      'Remove Bookmark',
      'Request Pending',
      'x',
    ],
  ],
  ['group', PeopleIcon, ['Invite to Group', 'Groups', 'View Page', 'My Groups', 'Make group admin']],
  ['member', PersonIcon, ['See Profile', 'My Profile', 'View Profile', 'member']],
  ['email', MailIcon, ['Email']],
  ['share', ShareIcon, ['Share']],
  ['business', GridIcon, ['View Group Profile']],
  ['white-rocketship inverted', RocketIcon, ['View Projects', 'View Group Dashboard', 'My Community', 'Go Live!', 'Rocket']],
  ['notification', BellIcon, ['Unsnooze']],
  ['snooze', ClockIcon, ['Snooze for 24 hours']],
  ['bookmark', BookmarkIcon, ['Bookmark']],
  ['unarchive', ArchiveIcon, ['Unarchive']],
  ['archive', ArchiveIcon, ['Archive']],
  ['move', MoveIcon, ['Move']],
  ['tags', HashIcon, ['Edit Tags']],
  ['search', SearchIcon, ['Search']],
  ['blk-calendar', CalendarIcon, ['Calendar']],
  ['settings', PreferencesIcon, ['Settings']],
  ['ticket', TicketIcon, ['Ticket']],
  ['currency', CreditCardIcon, ['Currency']],
]

/** The CSS class of each icon, by icon key. */
export const MENU_ICON_CLASSES: Record<string, string> = Object.fromEntries(
  MENU_ICONS.flatMap(([className, , keys]) => keys.map((key) => [key, className])),
)

const ICONS_BY_CLASS = new Map(MENU_ICONS.map(([className, icon]) => [className, icon]))

interface MenuEntryIconProps {
  iconKey: string
  className?: string
}

export function MenuEntryIcon({ iconKey, className = '' }: MenuEntryIconProps) {
  const iconClass = MENU_ICON_CLASSES[iconKey] ?? ''
  const EntryIcon = ICONS_BY_CLASS.get(iconClass)
  return <span className={`content-button-icon ${iconClass} ${className}`}>{EntryIcon && <EntryIcon />}</span>
}

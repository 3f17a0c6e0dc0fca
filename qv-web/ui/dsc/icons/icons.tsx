import { Icon, type IconProps } from './Icon'

// Symbols
export const MoreIcon = (props: IconProps) => <Icon strokeWidth={2.2} {...props} d="M5.5 12h.01M12 12h.01M18.5 12h.01" />
export const HashIcon = (props: IconProps) => <Icon {...props} d="M9.8 4 7.6 20M16.4 4l-2.2 16M4.6 9h15.2M4 15h15.2" />
export const HeadingIcon = (props: IconProps) => <Icon {...props} d="M6.5 5v14M17.5 5v14M6.5 12h11" />
export const GripIcon = (props: IconProps) => (
  <Icon strokeWidth={2.2} {...props} d="M9.3 6h.01M14.7 6h.01M9.3 12h.01M14.7 12h.01M9.3 18h.01M14.7 18h.01" />
)

// Directions
export const ArrowRightIcon = (props: IconProps) => <Icon {...props} isMirroredInRtl d="M4.5 12h15M13.5 6l6 6-6 6" />
export const ChevronUpIcon = (props: IconProps) => <Icon {...props} d="M6 14.5l6-6 6 6" />
export const ExternalLinkIcon = (props: IconProps) => (
  <Icon {...props} d="M13.5 4.5h6v6M19.5 4.5 11 13M18 14v4a1.5 1.5 0 0 1-1.5 1.5H6A1.5 1.5 0 0 1 4.5 18V7.5A1.5 1.5 0 0 1 6 6h4" />
)

// Pages
export const HomeIcon = (props: IconProps) => (
  <Icon {...props} d="M4 10.6 12 4l8 6.6V19a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 19zM9.5 20.5V15a1 1 0 0 1 1-1h3a1 1 0 0 1 1 1v5.5" />
)
export const PeopleIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M9 11.2A3.6 3.6 0 1 0 9 4a3.6 3.6 0 0 0 0 7.2zM2.8 20v-1.2a4.4 4.4 0 0 1 4.4-4.4h3.6a4.4 4.4 0 0 1 4.4 4.4V20M15.6 4.2a3.6 3.6 0 0 1 0 6.8M18 14.7a4.4 4.4 0 0 1 3.2 4.2V20"
  />
)
export const PersonIcon = (props: IconProps) => (
  <Icon {...props} d="M12 11.5a4 4 0 1 0 0-8 4 4 0 0 0 0 8zM4.5 20.5v-1a5 5 0 0 1 5-5h5a5 5 0 0 1 5 5v1" />
)
export const PersonAddIcon = (props: IconProps) => (
  <Icon {...props} d="M10 11.5a4 4 0 1 0 0-8 4 4 0 0 0 0 8zM3 20.5v-1a5 5 0 0 1 5-5h4a5 5 0 0 1 5 5v1M19 7.5v6M16 10.5h6" />
)
export const ChatIcon = (props: IconProps) => <Icon {...props} d="M20.5 11.7a8 8 0 0 1-11.7 7.1L4 20.2l1.4-4.7a8 8 0 1 1 15.1-3.8z" />
export const BellIcon = (props: IconProps) => (
  <Icon {...props} d="M18 10.2a6 6 0 1 0-12 0c0 4-1.2 5.7-2 6.6h16c-.8-.9-2-2.6-2-6.6zM10 20.2a2.3 2.3 0 0 0 4 0" />
)
export const BookIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M12 6.5C10.2 5.2 7.4 4.6 4.5 4.6a1 1 0 0 0-1 1v11.6a1 1 0 0 0 1 1c2.9 0 5.7.6 7.5 1.9 1.8-1.3 4.6-1.9 7.5-1.9a1 1 0 0 0 1-1V5.6a1 1 0 0 0-1-1c-2.9 0-5.7.6-7.5 1.9zM12 6.5v13.6"
  />
)
export const LibraryIcon = (props: IconProps) => (
  <Icon {...props} d="M4.5 4.5h3.5v15H4.5zM8 4.5h4v15H8zM8 8.5h4M13.7 5.6l3.7-1 3.3 14.1-3.7 1z" />
)
export const CalendarIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M6 5.5h12A1.5 1.5 0 0 1 19.5 7v11.5A1.5 1.5 0 0 1 18 20H6a1.5 1.5 0 0 1-1.5-1.5V7A1.5 1.5 0 0 1 6 5.5zM4.5 10h15M8.5 3.5v4M15.5 3.5v4"
  />
)
export const GlobeIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M12 20.5a8.5 8.5 0 1 0 0-17 8.5 8.5 0 0 0 0 17zM3.5 12h17M12 3.5c2.4 2.3 3.6 5.2 3.6 8.5s-1.2 6.2-3.6 8.5c-2.4-2.3-3.6-5.2-3.6-8.5s1.2-6.2 3.6-8.5z"
  />
)
export const LocationPinIcon = (props: IconProps) => (
  <Icon {...props} d="M12 21s7-6.1 7-11.3a7 7 0 1 0-14 0C5 14.9 12 21 12 21zM12 12.3a2.6 2.6 0 1 0 0-5.2 2.6 2.6 0 0 0 0 5.2z" />
)

// Actions
export const RefreshIcon = (props: IconProps) => <Icon {...props} d="M19.5 12a7.5 7.5 0 1 1-2.2-5.3L19.5 9M19.5 4.5V9H15" />
export const FilterIcon = (props: IconProps) => <Icon {...props} d="M4 7h16M7 12h10M10 17h4" />
export const PreferencesIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M4 8h1.5M10.5 8H20M8 10.5a2.5 2.5 0 1 0 0-5 2.5 2.5 0 0 0 0 5zM4 16h9.5M18.5 16H20M16 18.5a2.5 2.5 0 1 0 0-5 2.5 2.5 0 0 0 0 5z"
  />
)
export const TrashIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M4.5 7h15M9 7V5a1 1 0 0 1 1-1h4a1 1 0 0 1 1 1v2M6.5 7l.7 11.6a1.5 1.5 0 0 0 1.5 1.4h6.6a1.5 1.5 0 0 0 1.5-1.4L17.5 7M10.3 11v5M13.7 11v5"
  />
)
export const CopyIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M10 8.5h8.5A1.5 1.5 0 0 1 20 10v8.5a1.5 1.5 0 0 1-1.5 1.5H10a1.5 1.5 0 0 1-1.5-1.5V10A1.5 1.5 0 0 1 10 8.5zM15.5 8.5v-3A1.5 1.5 0 0 0 14 4H5.5A1.5 1.5 0 0 0 4 5.5V14a1.5 1.5 0 0 0 1.5 1.5h3"
  />
)
export const SendIcon = (props: IconProps) => <Icon {...props} d="M20.5 3.5 3.5 10.2l7 3.3 3.3 7zM20.5 3.5l-10 10" />
export const ShareIcon = (props: IconProps) => (
  <Icon {...props} d="M12 14.8V4M8 8l4-4 4 4M4.5 13.5v5A1.5 1.5 0 0 0 6 20h12a1.5 1.5 0 0 0 1.5-1.5v-5" />
)
export const UploadIcon = (props: IconProps) => <Icon {...props} d="M12 15.5v-11M7.5 9 12 4.5 16.5 9M5 19.5h14" />
export const DownloadIcon = (props: IconProps) => <Icon {...props} d="M12 4.5v11M7.5 11l4.5 4.5 4.5-4.5M5 19.5h14" />
export const LogOutIcon = (props: IconProps) => (
  <Icon {...props} d="M13 4.5H6.5A1.5 1.5 0 0 0 5 6v12a1.5 1.5 0 0 0 1.5 1.5H13M10 12h10M16.5 8l4 4-4 4" />
)

// Engagement
export const HeartIcon = (props: IconProps) => (
  <Icon {...props} d="M12 19.8S3.8 15 3.8 9.2A4.4 4.4 0 0 1 12 7a4.4 4.4 0 0 1 8.2 2.2c0 5.8-8.2 10.6-8.2 10.6z" />
)
export const StarIcon = (props: IconProps) => <Icon {...props} d="M12 3.8l2.5 5.2 5.7.8-4.1 4 1 5.7-5.1-2.7-5.1 2.7 1-5.7-4.1-4 5.7-.8z" />
export const BookmarkIcon = (props: IconProps) => (
  <Icon {...props} d="M7.5 4h9A1.5 1.5 0 0 1 18 5.5V20l-6-4.2L6 20V5.5A1.5 1.5 0 0 1 7.5 4z" />
)
export const FlagIcon = (props: IconProps) => <Icon {...props} d="M5.5 20.5V4.8c4-2.3 8.5 2.3 13 0v9.4c-4.5 2.3-9-2.3-13 0" />
export const PinIcon = (props: IconProps) => (
  <Icon {...props} d="M12 15.5v5M8.5 4h7M9.5 4v5.5L6.8 13a1 1 0 0 0-.3.7v1.8h11v-1.8a1 1 0 0 0-.3-.7l-2.7-3.5V4" />
)
export const SmileIcon = (props: IconProps) => (
  <Icon {...props} d="M12 20.5a8.5 8.5 0 1 0 0-17 8.5 8.5 0 0 0 0 17zM8.5 14a4 4 0 0 0 7 0M9.2 9.5v.01M14.8 9.5v.01" />
)
export const TrophyIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M7.5 4h9v6.5a4.5 4.5 0 0 1-9 0zM7.5 6H4.5v1.5a3.5 3.5 0 0 0 3.2 3.5M16.5 6h3v1.5a3.5 3.5 0 0 1-3.2 3.5M12 15v5M8.5 20h7"
  />
)

// Content
export const ImageIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M5 4.5h14A1.5 1.5 0 0 1 20.5 6v12a1.5 1.5 0 0 1-1.5 1.5H5A1.5 1.5 0 0 1 3.5 18V6A1.5 1.5 0 0 1 5 4.5zM3.5 16l4.3-4.3a1.3 1.3 0 0 1 1.9 0L14 16l1.8-1.8a1.3 1.3 0 0 1 1.9 0l2.8 2.8M15.5 8.8h.01"
  />
)
export const CameraIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M4.5 7.5h2.8l1.5-2.5h6.4l1.5 2.5h2.8A1.5 1.5 0 0 1 21 9v9a1.5 1.5 0 0 1-1.5 1.5h-15A1.5 1.5 0 0 1 3 18V9a1.5 1.5 0 0 1 1.5-1.5zM12 16.5a3.4 3.4 0 1 0 0-6.8 3.4 3.4 0 0 0 0 6.8z"
  />
)
export const VideoIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M4.5 6.5H14A1.5 1.5 0 0 1 15.5 8v8a1.5 1.5 0 0 1-1.5 1.5H4.5A1.5 1.5 0 0 1 3 16V8a1.5 1.5 0 0 1 1.5-1.5zM15.5 11 21 8v8l-5.5-3"
  />
)
export const PlayIcon = (props: IconProps) => (
  <Icon {...props} d="M7.5 5.3v13.4a.8.8 0 0 0 1.2.7l10.7-6.7a.8.8 0 0 0 0-1.4L8.7 4.6a.8.8 0 0 0-1.2.7z" />
)
export const LinkIcon = (props: IconProps) => (
  <Icon {...props} d="M10 13.6a4 4 0 0 0 6 .4l3-3a4 4 0 0 0-5.7-5.7L11.7 7M14 10.4a4 4 0 0 0-6-.4l-3 3a4 4 0 0 0 5.7 5.7l1.6-1.7" />
)
export const DocumentIcon = (props: IconProps) => (
  <Icon {...props} d="M13.5 3.5H7A1.5 1.5 0 0 0 5.5 5v14A1.5 1.5 0 0 0 7 20.5h10a1.5 1.5 0 0 0 1.5-1.5V8.5zM13.5 3.5v5h5" />
)
export const ClipIcon = (props: IconProps) => (
  <Icon {...props} d="M19.5 11.5l-7.6 7.6a4.7 4.7 0 0 1-6.6-6.6l7.9-7.9a3.1 3.1 0 0 1 4.4 4.4l-7.8 7.8a1.6 1.6 0 0 1-2.2-2.2l7-7" />
)
export const NewsIcon = (props: IconProps) => (
  <Icon {...props} d="M5 5h11.5v14H6a2 2 0 0 1-2-2V6a1 1 0 0 1 1-1zM16.5 9.5H20V17a2 2 0 0 1-2 2h-1.5M7.5 8.5h5.5v3.5H7.5zM7.5 15.5H13" />
)
export const CodeIcon = (props: IconProps) => <Icon {...props} d="M8 7l-5 5 5 5M16 7l5 5-5 5M13.5 5l-3 14" />
export const ListIcon = (props: IconProps) => <Icon {...props} d="M9 6.5h11M9 12h11M9 17.5h11M4.5 6.5h.01M4.5 12h.01M4.5 17.5h.01" />
export const GridIcon = (props: IconProps) => (
  <Icon {...props} d="M4.5 4.5H10V10H4.5zM14 4.5h5.5V10H14zM4.5 14H10v5.5H4.5zM14 14h5.5v5.5H14z" />
)
export const ChartIcon = (props: IconProps) => <Icon {...props} d="M4.5 4.5v15h15M8.5 16v-4M12.5 16V8M16.5 16v-6" />
export const ArchiveIcon = (props: IconProps) => (
  <Icon {...props} d="M4 4.5h16v4H4zM5.5 8.5v9.5A1.5 1.5 0 0 0 7 19.5h10a1.5 1.5 0 0 0 1.5-1.5V8.5M10 12.5h4" />
)
export const TicketIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M4.5 6.5h15a1 1 0 0 1 1 1v2.3a2.2 2.2 0 0 0 0 4.4v2.3a1 1 0 0 1-1 1h-15a1 1 0 0 1-1-1v-2.3a2.2 2.2 0 0 0 0-4.4V7.5a1 1 0 0 1 1-1zM14.5 6.5v1.8M14.5 11.1v1.8M14.5 15.7v1.8"
  />
)
export const CartIcon = (props: IconProps) => <Icon {...props} d="M3 4.5h2.3l2.3 10.8h9.9l2-7.8H6M9 19.5h.01M16.5 19.5h.01" />
export const CreditCardIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M5 5.5h14A1.5 1.5 0 0 1 20.5 7v10a1.5 1.5 0 0 1-1.5 1.5H5A1.5 1.5 0 0 1 3.5 17V7A1.5 1.5 0 0 1 5 5.5zM3.5 9.8h17M7 14.5h3"
  />
)
export const BriefcaseIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M5 7.5h14A1.5 1.5 0 0 1 20.5 9v9a1.5 1.5 0 0 1-1.5 1.5H5A1.5 1.5 0 0 1 3.5 18V9A1.5 1.5 0 0 1 5 7.5zM8.5 7.5v-2a1 1 0 0 1 1-1h5a1 1 0 0 1 1 1v2M3.5 12.5h17M12 11.5v2"
  />
)

// States
export const EyeIcon = (props: IconProps) => (
  <Icon {...props} d="M2.8 12S6 5.8 12 5.8 21.2 12 21.2 12 18 18.2 12 18.2 2.8 12 2.8 12zM12 15a3 3 0 1 0 0-6 3 3 0 0 0 0 6z" />
)
export const ClockIcon = (props: IconProps) => <Icon {...props} d="M12 20.5a8.5 8.5 0 1 0 0-17 8.5 8.5 0 0 0 0 17zM12 7v5l3.2 2" />
export const InfoIcon = (props: IconProps) => <Icon {...props} d="M12 20.5a8.5 8.5 0 1 0 0-17 8.5 8.5 0 0 0 0 17zM12 11.5v4.8M12 7.8v.01" />
export const HelpIcon = (props: IconProps) => (
  <Icon {...props} d="M12 20.5a8.5 8.5 0 1 0 0-17 8.5 8.5 0 0 0 0 17zM9.5 9.6a2.5 2.5 0 1 1 3.6 2.2c-.7.4-1.1.9-1.1 1.7M12 16.3v.01" />
)
export const WarningIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M10.7 4.7 3.3 17.6a1.5 1.5 0 0 0 1.3 2.2h14.8a1.5 1.5 0 0 0 1.3-2.2L13.3 4.7a1.5 1.5 0 0 0-2.6 0zM12 9.5v4M12 16.5v.01"
  />
)

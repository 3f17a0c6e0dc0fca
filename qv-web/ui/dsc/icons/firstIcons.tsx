import { Icon, type IconProps } from './Icon'

// Icons on the first page that a visitor sees. All of them are loaded before the first paint.

export const MenuIcon = (props: IconProps) => <Icon {...props} d="M4 7h16M4 12h16M4 17h10" />
export const PlusIcon = (props: IconProps) => <Icon {...props} d="M12 5v14M5 12h14" />
export const MinusIcon = (props: IconProps) => <Icon {...props} d="M5 12h14" />
export const CloseIcon = (props: IconProps) => <Icon {...props} d="M6 6l12 12M18 6 6 18" />
export const CheckmarkIcon = (props: IconProps) => <Icon {...props} d="M5 12.6l4.6 4.6L19.2 7" />
export const ArrowLeftIcon = (props: IconProps) => <Icon {...props} isMirroredInRtl d="M19.5 12h-15M10.5 6l-6 6 6 6" />
export const ChevronRightIcon = (props: IconProps) => <Icon {...props} isMirroredInRtl d="M9.5 6l6 6-6 6" />
export const ChevronLeftIcon = (props: IconProps) => <Icon {...props} isMirroredInRtl d="M14.5 6l-6 6 6 6" />
export const ChevronDownIcon = (props: IconProps) => <Icon {...props} d="M6 9.5l6 6 6-6" />
export const LockIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M6.5 10.5h11A1.5 1.5 0 0 1 19 12v7a1.5 1.5 0 0 1-1.5 1.5h-11A1.5 1.5 0 0 1 5 19v-7a1.5 1.5 0 0 1 1.5-1.5zM8 10.5V7.5a4 4 0 0 1 8 0v3"
  />
)
export const PencilIcon = (props: IconProps) => (
  <Icon {...props} d="M4.5 19.5l.9-4.2L15.9 4.8a1.8 1.8 0 0 1 2.5 0l.8.8a1.8 1.8 0 0 1 0 2.5L8.7 18.6zM13.7 7l3.3 3.3" />
)
export const SearchIcon = (props: IconProps) => <Icon {...props} d="M11 17.5a6.5 6.5 0 1 0 0-13 6.5 6.5 0 0 0 0 13zM15.8 15.8l4.7 4.7" />
export const MailIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M5 5.5h14A1.5 1.5 0 0 1 20.5 7v10a1.5 1.5 0 0 1-1.5 1.5H5A1.5 1.5 0 0 1 3.5 17V7A1.5 1.5 0 0 1 5 5.5zM4 7.5l8 5.8 8-5.8"
  />
)
export const PhoneIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M8.3 4H5.5A1.5 1.5 0 0 0 4 5.6 15.5 15.5 0 0 0 18.4 20a1.5 1.5 0 0 0 1.6-1.5v-2.8l-4.2-1.7-1.6 2a12 12 0 0 1-6.2-6.2l2-1.6z"
  />
)

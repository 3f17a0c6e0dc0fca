import { Icon, type IconProps } from 'qv-web/ui/dsc/icons/Icon'

export const BoldIcon = (props: IconProps) => (
  <Icon strokeWidth={2.4} {...props} d="M7.5 5h5.3a3.4 3.4 0 0 1 0 6.8H7.5zM7.5 11.8h6a3.6 3.6 0 0 1 0 7.2h-6z" />
)
export const ItalicIcon = (props: IconProps) => <Icon {...props} d="M10 5h6M8 19h6M13.4 5l-2.8 14" />
export const StrikeThroughIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M16.6 7.6C16 6 14.3 5 12.1 5 9.5 5 7.6 6.3 7.6 8.4c0 1 .4 1.7 1.2 2.3M4.5 12.2h15M15.4 14.2c.7.5 1 1.2 1 2 0 1.8-1.8 3-4.3 3-2.4 0-4.2-1-4.8-2.8"
  />
)
export const HeadingsIcon = (props: IconProps) => <Icon {...props} d="M6.5 5v14M17.5 5v14M6.5 12h11" />
export const QuoteIcon = (props: IconProps) => <Icon {...props} d="M5 5.5v13M9.5 7.5H19M9.5 12H19M9.5 16.5h6" />
export const BulletedListIcon = (props: IconProps) => (
  <Icon {...props} d="M9.5 6.5H20M9.5 12H20M9.5 17.5H20M4.8 6.5h.01M4.8 12h.01M4.8 17.5h.01" />
)
export const OrderedListIcon = (props: IconProps) => (
  <Icon
    {...props}
    d="M10.5 6.5H20M10.5 12H20M10.5 17.5H20M4 5.6l1.5-.8v4.4M3.9 15.6c.2-.7.8-1.1 1.4-1.1.8 0 1.3.5 1.3 1.1 0 1-2.6 1.8-2.6 3.6h2.8"
  />
)
export const TableIcon = (props: IconProps) => <Icon {...props} d="M4.5 5.5h15v13h-15zM4.5 10h15M4.5 14.2h15M12 10v8.5" />
export const AlignLeftIcon = (props: IconProps) => <Icon {...props} d="M4.5 6.5h15M4.5 10.2h9M4.5 13.8h15M4.5 17.5h9" />
export const AlignCenterIcon = (props: IconProps) => <Icon {...props} d="M4.5 6.5h15M7.5 10.2h9M4.5 13.8h15M7.5 17.5h9" />
export const AlignRightIcon = (props: IconProps) => <Icon {...props} d="M4.5 6.5h15M10.5 10.2h9M4.5 13.8h15M10.5 17.5h9" />
export const InsertAboveIcon = (props: IconProps) => <Icon {...props} d="M4.5 13h15v6h-15zM12 9.5v-5M9.5 7h5" />
export const InsertBelowIcon = (props: IconProps) => <Icon {...props} d="M4.5 5h15v6h-15zM12 14.5v5M9.5 17h5" />
export const InsertLeftIcon = (props: IconProps) => <Icon {...props} d="M13 4.5v15h6v-15zM9.5 12h-5M7 9.5v5" />
export const InsertRightIcon = (props: IconProps) => <Icon {...props} d="M5 4.5v15h6v-15zM14.5 12h5M17 9.5v5" />

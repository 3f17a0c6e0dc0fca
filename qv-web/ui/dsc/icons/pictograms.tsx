import { CheckmarkIcon, LockIcon, PencilIcon } from './firstIcons'
import type { IconProps } from './Icon'

/** For content that the viewer may not see: fills its container, with thin lines. */
export const Lock = (props: IconProps) => <LockIcon size="100%" strokeWidth={0.8} {...props} />

/** With a shadow, for use on pictures. */
export const PencilShadowIcon = ({ style, ...props }: IconProps) => (
  <PencilIcon {...props} style={{ filter: 'drop-shadow(0 1px 2px var(--scrim))', ...style }} />
)

const outline = 'drop-shadow(0 0 1px var(--surface))'

export const CheckmarkStrokeIcon = ({ style, ...props }: IconProps) => (
  <CheckmarkIcon strokeWidth={3} {...props} style={{ filter: `${outline} ${outline} ${outline}`, ...style }} />
)

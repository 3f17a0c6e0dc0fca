import type { EventRSVP } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { CheckmarkIcon, ChevronDownIcon } from '../../dsc/icons'
import { SmartLink } from '../../dsc/link/SmartLink'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import type { MenuItem } from '../../dsc/menu/menuItem'
import './RsvpButton.css'
import { getRsvpLabel, isNegativeRsvp, isPositiveRsvp } from './rsvp'

interface RsvpButtonProps {
  rsvpStatus?: EventRSVP
  /** The RSVP is being saved. */
  isAnswering?: boolean
  /** An external page for RSVPs. */
  externalLink?: string | null
  dropdownMenuItems?: MenuItem[]
}

/** The viewer's RSVP, with a menu to change it. */
export function RsvpButton({ rsvpStatus, isAnswering, externalLink, dropdownMenuItems }: RsvpButtonProps) {
  const { t } = useTranslation()
  const label = getRsvpLabel(rsvpStatus, t)
  const className = `button button-primary rsvp-button ${isNegativeRsvp(rsvpStatus) ? 'grayscale' : ''}`.trimEnd()
  if (externalLink) {
    return (
      <SmartLink to={externalLink} className={className}>
        {label}
      </SmartLink>
    )
  }
  if (!dropdownMenuItems) return null
  return (
    <DropdownMenu
      menuList={dropdownMenuItems}
      buttonClass={className}
      isBusy={isAnswering}
      noIcons
      menuXOffsetOverride={0}
      menuYOffsetOverride={5}
      dropdownMenuSameWidthAsParent
      extraMenuClasses="rsvp-menu"
    >
      {isPositiveRsvp(rsvpStatus) && <CheckmarkIcon size={18} />}
      {label}
      <ChevronDownIcon size={18} />
    </DropdownMenu>
  )
}

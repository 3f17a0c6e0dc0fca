import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { PinIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { Picture } from '../../../dsc/image/Picture'
import { useNavigationState } from '../NavigationState'

interface SideMenuQuickLinkProps {
  to: string
  picture?: string | null
  alt: string
  /** Used for the initials if there is no picture. */
  name?: string | null
  isHome?: boolean
  /** Only the picture is a link, because the content has its own links. */
  isPictureLink?: boolean
  children: ReactNode
}

const WIDTHS = [75, 150, 300]

/** A linked picture with text beside it. */
export function SideMenuQuickLink({ to, picture, alt, name, isHome = false, isPictureLink = false, children }: SideMenuQuickLinkProps) {
  const { closeSlideMenu } = useNavigationState()
  const tile = (
    <span className="quick-link-tile">
      {picture ? (
        <Picture url={picture} alt={alt} resolutions={WIDTHS} maxWidth={75} disableLink />
      ) : (
        <Avatar name={name} size={48} isPerson={false} />
      )}
      {isHome && <PinCorner />}
    </span>
  )
  const text = <span className="quick-link-text">{children}</span>
  return (
    <div className="quick-link">
      <Link to={to} aria-label={isPictureLink ? alt : undefined} onClick={closeSlideMenu}>
        {tile}
        {!isPictureLink && text}
      </Link>
      {isPictureLink && text}
    </div>
  )
}

export const PinCorner = () => (
  <span role="img" aria-label="Pin Icon" className="quick-link-pin">
    <PinIcon size="14px" />
  </span>
)

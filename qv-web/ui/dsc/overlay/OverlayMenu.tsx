import { type MouseEventHandler, type ReactNode, useId, useState } from 'react'
import { Link } from 'react-router'
import { CheckmarkIcon, MinusIcon, PlusIcon } from '../icons'
import './OverlayMenu.css'

interface OverlayMenuSectionProps {
  title?: string
  enableToggle?: boolean
  children: ReactNode
}

/** A section of a full-screen menu. With `enableToggle` its title expands and collapses it. */
export function OverlayMenuSection({ title, enableToggle = false, children }: OverlayMenuSectionProps) {
  const [open, setOpen] = useState(true)
  const contentId = useId()
  const Icon = open ? MinusIcon : PlusIcon
  return (
    <div className="overlay-menu-section">
      {enableToggle && (
        <button
          type="button"
          name="sort"
          className="overlay-menu-toggle-button"
          aria-expanded={open}
          aria-controls={contentId}
          onClick={() => setOpen(!open)}
        >
          <span>{title}</span>
          <Icon className={`toggle-icon ${open ? '' : 'closed'}`.trimEnd()} />
        </button>
      )}
      <div id={contentId} className={`toggle-container ${open ? '' : 'closed'}`.trimEnd()} inert={!open}>
        <div>{children}</div>
      </div>
    </div>
  )
}

interface OverlayMenuLinkProps {
  to?: string
  data: { _id: string; name: string; icon?: ReactNode }
  selected?: boolean
  primary?: boolean
  handleClick?: MouseEventHandler<HTMLAnchorElement>
  name?: string
}

export function OverlayMenuLink({ to, data, selected = false, primary = false, handleClick, name }: OverlayMenuLinkProps) {
  // The handler recognizes the chosen entry by its name and value.
  const identity = { name, value: data._id }
  return (
    <Link
      {...identity}
      to={to || '#'}
      onClick={handleClick}
      aria-current={selected || undefined}
      className={`overlay-menu-linkblock ${primary ? 'overlay-primary-link' : 'not-primary'}`}
    >
      {primary && data.icon}
      <span>{data.name}</span>
      {selected && <CheckmarkIcon className="menu-link-selector" />}
    </Link>
  )
}

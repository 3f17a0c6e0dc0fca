import type { ComponentProps, HTMLAttributes, ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import { Avatar } from '../image/Avatar'
import './Row.css'

interface RowProps extends HTMLAttributes<HTMLElement> {
  element?: 'div' | 'li'
  /** The picture or initials before the text. */
  avatar?: Omit<ComponentProps<typeof Avatar>, 'size' | 'className'>
  /** Replaces the avatar. */
  picture?: ReactNode
  /** Buttons, an icon or a short text at the end of the row. */
  end?: ReactNode
  /** A name in `strong`, and other lines. If a click on the row opens something, the name is a `RowLink` or `RowButton`. */
  children: ReactNode
}

/** A list row for a person, group or other record. */
export const Row = ({ element: Wrapper = 'div', avatar, picture, end, className = '', children, ...attributes }: RowProps) => (
  <Wrapper {...attributes} className={`row ${className}`.trimEnd()}>
    {avatar ? <Avatar {...avatar} size={44} /> : picture}
    <div className="row-text">{children}</div>
    {end && <div className="row-end">{end}</div>}
  </Wrapper>
)

/** The name as a link that covers the whole row. */
export const RowLink = (props: LinkProps) => <Link dir="auto" {...props} className="row-name row-press" />

/** The name as a button that covers the whole row. */
export const RowButton = (props: ComponentProps<'button'>) => <button type="button" dir="auto" {...props} className="row-name row-press" />

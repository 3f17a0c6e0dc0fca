import type { ComponentProps, HTMLAttributes, ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import { Avatar } from '../image/Avatar'
import './Row.css'

interface RowProps extends HTMLAttributes<HTMLElement> {
  element?: 'div' | 'li'
  /** Whose picture stands before the words. */
  avatar?: Omit<ComponentProps<typeof Avatar>, 'size' | 'className'>
  /** In the place of an avatar. */
  picture?: ReactNode
  /** Behind the words: what can be done, or a mark. */
  end?: ReactNode
  /** A name in `strong`, and the lines around it. Where a press on the row opens something, the name is a `RowLink` or a `RowButton`. */
  children: ReactNode
}

/** Somebody or something in a list. */
export const Row = ({ element: Wrapper = 'div', avatar, picture, end, className = '', children, ...attributes }: RowProps) => (
  <Wrapper {...attributes} className={`row ${className}`.trimEnd()}>
    {avatar ? <Avatar {...avatar} size={44} /> : picture}
    <div className="row-text">{children}</div>
    {end && <div className="row-end">{end}</div>}
  </Wrapper>
)

/** A press anywhere on its row follows it. */
export const RowLink = (props: LinkProps) => <Link dir="auto" {...props} className="row-name row-press" />

/** A press anywhere on its row is one on this button. */
export const RowButton = (props: ComponentProps<'button'>) => <button type="button" dir="auto" {...props} className="row-name row-press" />

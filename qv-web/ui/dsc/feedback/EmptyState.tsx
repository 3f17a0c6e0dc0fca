import type { ReactNode } from 'react'
import { ButtonLink } from '../button/Button'
import './EmptyState.css'

interface EmptyStateProps {
  declaration?: ReactNode
  instruction?: ReactNode
  buttonTitle?: string
  buttonLink?: string
  /** Replaces the container's own classes. */
  customClass?: string
  type?: 'offline' | 'nocontent' | 'error'
  /** Whether this is the page's only content. The text is then the main heading. */
  isPage?: boolean
  children?: ReactNode
}

const PICTURES = { offline: 'empty-state-image1', nocontent: 'empty-state-image1', error: 'empty-state-image2' }

/** Shown where there is no content, with the reason. */
export function EmptyState(props: EmptyStateProps) {
  const { declaration, instruction, buttonTitle, buttonLink, customClass, type, isPage, children } = props
  const Heading = isPage ? 'h1' : 'h2'
  return (
    <div className={customClass || 'empty-state-container full-screen'}>
      <div className="empty-state-middle">
        <div className="empty-state-top-portion">
          {type && <div className={`empty-state-image ${PICTURES[type]}`} />}
          <Heading className="empty-state-heading">{declaration}</Heading>
        </div>
        {instruction && <p>{instruction}</p>}
        {buttonLink && <ButtonLink to={buttonLink}>{buttonTitle}</ButtonLink>}
        {children}
      </div>
    </div>
  )
}

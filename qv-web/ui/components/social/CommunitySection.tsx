import type { ReactNode } from 'react'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import './CommunitySection.css'

interface CommunitySectionProps extends Partial<Pick<PullDownToRefreshProps, 'onTouchStart' | 'onTouchMove' | 'onTouchEnd'>> {
  title?: string
  /** Beside the title; a press on it calls `onClickSubtitle`. */
  subtitle?: string
  onClickSubtitle?(): void
  sectionCustomClass?: string
  listCustomClass?: string
  /** The rows. */
  children: ReactNode
}

/** A list of people, groups or cards under its title. */
export function CommunitySection(props: CommunitySectionProps) {
  const { title, subtitle, onClickSubtitle, sectionCustomClass = '', listCustomClass = 'community-list', children } = props
  const { onTouchStart, onTouchMove, onTouchEnd } = props
  return (
    <section className={`community-section ${sectionCustomClass}`.trimEnd()} {...{ onTouchStart, onTouchMove, onTouchEnd }}>
      {title && (
        <header>
          <h2>{title}</h2>
          {subtitle && (
            <button type="button" onClick={onClickSubtitle}>
              {subtitle}
            </button>
          )}
        </header>
      )}
      <ul className={listCustomClass}>{children}</ul>
    </section>
  )
}

export const RefreshableCommunitySection = withPullDownToRefresh(CommunitySection)

import type { ReactNode } from 'react'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import './CommunitySection.css'

interface SectionHeaderProps {
  title?: string
  /** Beside the title; a press on it calls `onClickSubtitle`. */
  subtitle?: string
  onClickSubtitle?(): void
}

interface CommunitySectionProps
  extends SectionHeaderProps,
    Partial<Pick<PullDownToRefreshProps, 'onTouchStart' | 'onTouchMove' | 'onTouchEnd'>> {
  sectionCustomClass?: string
  listCustomClass?: string
  /** The rows. */
  children: ReactNode
}

/** A list of people, groups or cards under its title. */
export function CommunitySection(props: CommunitySectionProps) {
  const { title, sectionCustomClass = '', listCustomClass = 'community-list', children } = props
  const { onTouchStart, onTouchMove, onTouchEnd } = props
  return (
    <section className={`community-section ${sectionCustomClass}`.trimEnd()} {...{ onTouchStart, onTouchMove, onTouchEnd }}>
      {title && <CommunitySectionHeader {...props} />}
      <ul className={listCustomClass}>{children}</ul>
    </section>
  )
}

/** Stays where the list below it is on its way, or empty. */
export const CommunitySectionHeader = ({ title, subtitle, onClickSubtitle }: SectionHeaderProps) => (
  <header className="community-section-header">
    <h2>{title}</h2>
    {subtitle && (
      <button type="button" onClick={onClickSubtitle}>
        {subtitle}
      </button>
    )}
  </header>
)

export const RefreshableCommunitySection = withPullDownToRefresh(CommunitySection)

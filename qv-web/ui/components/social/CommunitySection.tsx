import type { ReactNode } from 'react'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import './CommunitySection.css'

interface SectionHeaderProps {
  title?: string
  /** Shown beside the title. A click calls `onClickSubtitle`. */
  subtitle?: string
  onClickSubtitle?(): void
}

interface CommunitySectionProps
  extends SectionHeaderProps,
    Partial<Pick<PullDownToRefreshProps, 'onTouchStart' | 'onTouchMove' | 'onTouchEnd'>> {
  sectionCustomClass?: string
  listCustomClass?: string
  children: ReactNode
}

/** A titled list of people, groups or cards. */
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

/** Pages render it separately to show it while the list below is loading or empty. */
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

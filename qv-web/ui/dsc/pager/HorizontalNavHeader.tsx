import { type ElementType, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import './HorizontalNavHeader.css'
import { useFlip } from './useFlip'

interface HorizontalNavHeaderProps {
  currentPage: number
  /** One entry per page. The page can be skipped if its entry is truthy. */
  pages: unknown[]
  skipPage?(): void
  className?: string
  tag?: ElementType
  /** Shows the page number beside the dots. Otherwise only screen readers get it. */
  showCurrentPage?: boolean
}

/** One dot per page. The long one for the current page glides to its new position. */
export function HorizontalNavHeader(props: HorizontalNavHeaderProps) {
  const { currentPage, pages, skipPage, className = '', tag: Tag = 'header', showCurrentPage } = props
  const { t } = useTranslation()
  const dots = useRef<HTMLDivElement>(null)
  useFlip(dots, currentPage)
  return (
    <Tag className={`dsc-navigation-horizontal-nav-header ${className}`}>
      <div ref={dots} className="page-dots" aria-hidden="true">
        {pages.map((_, index) => (
          <span key={index} data-flip-id={index === currentPage ? 'active' : index} />
        ))}
      </div>
      {Boolean(pages[currentPage]) && (
        <Button variant="quiet" onClick={skipPage}>
          {t('common:global.verbs.skip', 'Skip')}
        </Button>
      )}
      <p role="status" className={showCurrentPage ? 'page-number' : 'out-of-sight'}>
        {`${currentPage + 1} of ${pages.length}`}
      </p>
    </Tag>
  )
}

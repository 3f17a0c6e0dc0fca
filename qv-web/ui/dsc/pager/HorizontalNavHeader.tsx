import type { ElementType } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import { StepProgress } from '../feedback/StepProgress'
import './HorizontalNavHeader.css'

interface HorizontalNavHeaderProps {
  currentPage: number
  /** One entry a page: whether it can be skipped. */
  pages: unknown[]
  skipPage?(): void
  className?: string
  tag?: ElementType
}

export function HorizontalNavHeader({ currentPage, pages, skipPage, className = '', tag: Tag = 'header' }: HorizontalNavHeaderProps) {
  const { t } = useTranslation()
  return (
    <Tag className={`dsc-navigation-horizontal-nav-header ${className}`}>
      <StepProgress step={currentPage + 1} count={pages.length} />
      {Boolean(pages[currentPage]) && (
        <Button variant="quiet" onClick={skipPage}>
          {t('common:global.verbs.skip', 'Skip')}
        </Button>
      )}
    </Tag>
  )
}

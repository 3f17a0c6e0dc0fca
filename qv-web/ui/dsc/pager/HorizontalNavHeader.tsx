import { type ElementType, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import './HorizontalNavHeader.css'
import { useFlip } from './useFlip'

interface HorizontalNavHeaderProps {
  currentPage: number
  pages: unknown[]
  skipPage?(): void
  className?: string
  tag?: ElementType
  showCurrentPage?: boolean
}

export function HorizontalNavHeader(props: HorizontalNavHeaderProps) {
  const { currentPage, pages, skipPage, className = '', tag: Tag = 'header', showCurrentPage = false } = props
  const { t } = useTranslation()
  const dots = useRef<HTMLElement>(null)
  useFlip(dots, currentPage)

  return (
    <Tag className={`dsc-navigation-horizontal-nav-header ${className}`}>
      <nav ref={dots}>
        {pages.map((_, index) => (
          <span
            key={index}
            role="presentation"
            className={index === currentPage ? 'active' : undefined}
            data-flip-id={index === currentPage ? 'active' : index}
          />
        ))}
      </nav>
      {Boolean(pages[currentPage]) && (
        <Button variant="quiet" onClick={skipPage}>
          {t('common:global.verbs.skip', 'Skip')}
        </Button>
      )}
      {showCurrentPage && (
        <span className="page-number">
          {currentPage + 1} of {pages.length}
        </span>
      )}
    </Tag>
  )
}

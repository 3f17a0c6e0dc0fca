import { type ElementType, type ReactNode, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { ArrowLeftIcon, ArrowRightIcon, PreferencesIcon } from '../icons'
import { DscButton } from './DscButton'
import './HorizontalNavFooter.css'
import { useFlip } from './useFlip'

interface HorizontalNavFooterProps {
  currentPage: number
  /** One entry per page. The page has a main button if its entry is truthy. */
  pages: unknown[]
  mainAction?(): void
  canDoMainAction?: boolean
  goBack?(): void
  canGoBack?: boolean
  goForward?(): void
  canGoForward?: boolean
  buttonText?: ReactNode
  showArrows?: boolean
  showBackButton?: boolean
  showForwardButton?: boolean
  showSettingsButton?: boolean
  settingsAction?(): void
  className?: string
  tag?: ElementType
}

export function HorizontalNavFooter(props: HorizontalNavFooterProps) {
  const { currentPage, pages, buttonText, className = '', tag: Tag = 'footer' } = props
  const { canDoMainAction = true, canGoBack = true, canGoForward = true } = props
  const { showArrows = true, showBackButton = true, showForwardButton = true, showSettingsButton = false } = props
  const { t } = useTranslation()
  const next = t('common:global.verbs.next', 'Next')
  const row = useRef<HTMLElement>(null)
  useFlip(row, [currentPage, pages[currentPage], canDoMainAction, canGoBack, canGoForward].join())

  return (
    <Tag ref={row} className={`dsc-navigation-horizontal-nav-footer ${className}`}>
      <div className="left-side">
        {showArrows && showBackButton && currentPage > 0 && (
          <DscButton
            className="back-button"
            flipId="back-button"
            aria-label={t('common:global.verbs.back', 'Back')}
            disabled={!canGoBack}
            onClick={props.goBack}
          >
            <ArrowLeftIcon />
          </DscButton>
        )}
        {showSettingsButton && (
          <DscButton
            className="toggle-settings"
            flipId="toggle-settings-button"
            aria-label={t('common:global.settings', 'Settings')}
            onClick={props.settingsAction}
          >
            <PreferencesIcon />
          </DscButton>
        )}
      </div>
      {Boolean(pages[currentPage]) && (
        <DscButton type="medium" flipId="main-action-button" disabled={!canDoMainAction} onClick={props.mainAction}>
          {buttonText}
        </DscButton>
      )}
      {showArrows && showForwardButton && currentPage < pages.length - 1 && (
        <DscButton
          type={pages[currentPage] ? 'icon' : 'medium'}
          className="forward-button"
          flipId="forward-button"
          aria-label={next}
          disabled={!canGoForward}
          onClick={props.goForward}
        >
          {pages[currentPage] ? <ArrowRightIcon /> : next}
        </DscButton>
      )}
    </Tag>
  )
}

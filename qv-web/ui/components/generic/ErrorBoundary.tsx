import { logger } from 'qv-core/services/logger'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'

const log = logger('ErrorBoundary')

interface ErrorBoundaryProps {
  children?: ReactNode
  /** Where there is no room for a message. */
  fallback?: ReactNode
}

/** Keeps a failure of what it holds from the rest of the page, until the person leaves the place. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    log.error(error, componentStack)
  }

  render() {
    const { children, fallback = <Failure /> } = this.props
    return this.state.hasFailed ? fallback : children
  }
}

export function Failure() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <EmptyState
      type="error"
      declaration={t('declaration', "Something isn't right here")}
      instruction={t('instruction', 'This part of the page could not be shown. The rest still works.')}
    >
      <Button variant="secondary" onClick={() => location.reload()}>
        {t('button_title', 'Load the page again')}
      </Button>
    </EmptyState>
  )
}

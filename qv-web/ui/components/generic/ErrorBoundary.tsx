import { logger } from 'qv-core/services/logger'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { CodeNotLoaded } from './lazyScreen'
import { reloadWhenPossible } from './reloadWhenPossible'

const log = logger('ErrorBoundary')

interface ErrorBoundaryProps {
  children?: ReactNode
  /** Where there is no room for a message. */
  fallback?: ReactNode
  /** Holds all of the page, which is loaded anew when only its code was missing. */
  isPage?: boolean
}

/** Keeps a failure of what it holds from the rest of the page, until the person leaves the place. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { failure?: { error: unknown } }> {
  state: { failure?: { error: unknown } } = {}
  stopWaiting?: () => void

  static getDerivedStateFromError = (error: unknown) => ({ failure: { error } })

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    log.error(error, componentStack)
    if (this.props.isPage && error instanceof CodeNotLoaded) this.stopWaiting = reloadWhenPossible()
  }

  componentWillUnmount() {
    this.stopWaiting?.()
  }

  render() {
    const { failure } = this.state
    if (!failure) return this.props.children
    return this.props.fallback === undefined ? <Failure isCut={failure.error instanceof CodeNotLoaded} /> : this.props.fallback
  }
}

/** `isCut` where the network is to blame. */
export function Failure({ isCut = false }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <EmptyState
      type="error"
      declaration={isCut ? t('no_connection', 'No connection') : t('declaration', "Something isn't right here")}
      instruction={t('instruction', 'This part of the page could not be shown. The rest still works.')}
    >
      <Button variant="secondary" onClick={() => location.reload()}>
        {t('button_title', 'Load the page again')}
      </Button>
    </EmptyState>
  )
}

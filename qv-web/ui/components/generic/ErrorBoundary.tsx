import { waitBeforeRetry } from 'qv-core/client/waitBeforeRetry'
import { logger } from 'qv-core/services/logger'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { ChunkLoadError } from './lazyScreen'
import { reloadPage, wasJustReloaded } from './reloadPage'

const log = logger('ErrorBoundary')

/** In ms. */
const RETRY_DELAY = 2000

interface ErrorBoundaryProps {
  children?: ReactNode
  /** Replaces the default error message. If it is set, the page isn't reloaded. */
  fallback?: ReactNode
  isPage?: boolean
  /** Part of a longer page, such as a card in a feed. If its code fails to load, the page isn't reloaded, as the user may be reading. */
  isEmbedded?: boolean
  /** Identifies the current page. The content is tried again when it changes. */
  resetKey?: string
}

/**
 * Limits an error to its children until the user leaves the page, so that everything else keeps working. If only the code of the children
 * failed to load, as after an update of the server, the page is reloaded.
 */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { failure?: { error: unknown } }> {
  state: { failure?: { error: unknown } } = {}
  private isShown = true

  static getDerivedStateFromError = (error: unknown) => ({ failure: { error } })

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    log.error(error, componentStack)
    if (this.isReloadable(error) && !wasJustReloaded()) this.reloadWhenPossible()
  }

  componentDidUpdate({ resetKey }: ErrorBoundaryProps) {
    if (this.state.failure && resetKey !== this.props.resetKey) this.setState({ failure: undefined })
  }

  componentWillUnmount() {
    this.isShown = false
  }

  private isReloadable(error: unknown) {
    const { isEmbedded, fallback } = this.props
    return error instanceof ChunkLoadError && !isEmbedded && fallback === undefined
  }

  private readonly isFailing = () => this.isShown && this.state.failure !== undefined
  private readonly reload = () => reloadPage(this.isFailing)

  /** Keeps trying if a whole page is missing, because requests can still fail right after the device has gone online. */
  private async reloadWhenPossible() {
    do {
      await this.reload().catch(() => undefined)
      await waitBeforeRetry(RETRY_DELAY)
    } while (this.props.isPage && this.isFailing())
  }

  render() {
    const { children, fallback, isPage } = this.props
    const { failure } = this.state
    if (!failure) return children
    if (fallback !== undefined) return fallback
    return this.isReloadable(failure.error) ? <LoadFailure retry={this.reload} /> : <Failure isPage={isPage} />
  }
}

function Failure({ isPage }: { isPage?: boolean }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <EmptyState
      isPage={isPage}
      type="error"
      declaration={t('declaration', "Something isn't right here")}
      instruction={
        isPage
          ? t('page_instruction', 'This page could not be shown.')
          : t('instruction', 'This part of the page could not be shown. The rest still works.')
      }
    >
      <Button variant="secondary" onClick={() => location.reload()}>
        {t('button_title', 'Reload the page')}
      </Button>
    </EmptyState>
  )
}

import { logger } from 'qv-core/services/logger'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { EmptyState } from '../../dsc/feedback/EmptyState'

const log = logger('ErrorBoundary')

/** Keeps a failure of what it holds from the rest of the page, until the person leaves the place. */
export class ErrorBoundary extends Component<{ children?: ReactNode }, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    log.error(error, componentStack)
  }

  render() {
    return this.state.hasFailed ? <Failure /> : this.props.children
  }
}

function Failure() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <EmptyState
      type="error"
      declaration={t('declaration', 'Something went wrong')}
      instruction={t('instruction', 'This part of the page could not be shown. The rest still works.')}
    >
      <Button variant="secondary" onClick={() => location.reload()}>
        {t('button_title', 'Load the page again')}
      </Button>
    </EmptyState>
  )
}

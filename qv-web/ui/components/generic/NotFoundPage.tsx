import { getRootRedirects } from 'qv-core/config/brandedConfig'
import type { CSSProperties, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import './NotFoundPage.css'

interface NotFoundPageProps {
  instruction?: string
  /** Path of the page from which the user came. The button leads there instead of to the start page. */
  returnTo?: string
  /** Replaces the full-page layout. */
  customStyle?: CSSProperties
  customClass?: string
  /** Links that replace the button to the start page. */
  children?: ReactNode
}

/** For unknown URLs and missing records. */
export function NotFoundPage({ instruction, returnTo, customStyle, customClass, children }: NotFoundPageProps) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <div className={customStyle ? undefined : 'not-found-page'} style={customStyle}>
      <EmptyState
        type="error"
        isPage={!customStyle}
        declaration={t('declaration', "Something isn't right here")}
        instruction={instruction ?? t('not_found.declaration', 'We could not find what you were looking for.')}
        buttonTitle={returnTo ? t('not_found.go_back', 'Go back') : t('not_found.btn_title', 'Go to the start page')}
        buttonLink={children ? undefined : (returnTo ?? getRootRedirects().root_redirect_loggedin)}
        customClass={customClass}
      >
        {children}
      </EmptyState>
    </div>
  )
}

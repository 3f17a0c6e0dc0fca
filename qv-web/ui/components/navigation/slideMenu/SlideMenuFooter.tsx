import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { usageMetrics } from 'qv-core/services/metrics'
import { Fragment } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { LogOutIcon } from '../../../dsc/icons'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { LanguagePicker } from './LanguagePicker'
import { useSlideMenuFooter } from './useSlideMenuFooter'

const count = (event: string) => usageMetrics.publishCount(`side-menu-${event}`, 1)

export function SlideMenuFooter() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.slideMenu' })
  const { logout, isLeaving, closeSideMenu, currentYear, footerText, privacyPolicyLink, termsOfServiceLink, versionNumber, showLinks } =
    useSlideMenuFooter()
  // An instance may not have a policy or terms yet.
  const details = [
    privacyPolicyLink && (
      <SmartLink to={privacyPolicyLink} onClick={() => count('open-privacy-policy')}>
        {t('privacy_policy', 'Privacy policy')}
      </SmartLink>
    ),
    termsOfServiceLink && (
      <SmartLink to={termsOfServiceLink} onClick={() => count('open-terms')}>
        {t('terms', 'Terms')}
      </SmartLink>
    ),
    versionNumber,
  ].filter(Boolean)
  return (
    <footer className="slide-menu-footer">
      <LoaderBar isLoading={isLeaving} />
      {/* The tour service starts its tour from this button. */}
      {APP_CONFIG.public.showGettingStarted && getBrandedConfig().userflow?.api_key && (
        <Button
          variant="secondary"
          size="small"
          className="getting-started"
          onClick={() => {
            count('open-get-started-tour')
            closeSideMenu()
          }}
        >
          {t('getting_started_tour', 'Getting Started Tour')}
        </Button>
      )}
      <Button
        variant="quiet"
        icon={<LogOutIcon />}
        disabled={isLeaving}
        onClick={() => {
          count('logout')
          logout()
        }}
      >
        {t('logout', 'Log out')}
      </Button>
      <p className="slide-menu-information">
        © {currentYear} {APP_CONFIG.public.copyright}
        {footerText && <span>{footerText}</span>}
        {showLinks && (
          <span>
            {details.map((detail, index) => (
              <Fragment key={index}>
                {index > 0 && ' | '}
                {detail}
              </Fragment>
            ))}
          </span>
        )}
      </p>
      <LanguagePicker />
    </footer>
  )
}

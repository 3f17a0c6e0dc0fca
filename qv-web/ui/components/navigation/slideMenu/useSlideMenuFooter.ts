import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { externalHref } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { useNavigationState } from '../NavigationState'
import { LOGOUT_DELAY, useLogoutAction } from '../useLogout'

export function useSlideMenuFooter() {
  const { t } = useTranslation()
  const { isSlideMenuOpen, closeSlideMenu } = useNavigationState()
  const [logout, { isRunning: isLeaving }] = useLogoutAction(LOGOUT_DELAY)

  const { privacyPolicy, termsOfService, version, slideMenu } = getBrandedConfig()
  const footerText = slideMenu?.footerText
  const privacyPolicyLink = externalHref(privacyPolicy)
  const termsOfServiceLink = externalHref(termsOfService)

  return {
    t,
    logout,
    isLeaving,
    closeSideMenu() {
      if (isSlideMenuOpen) closeSlideMenu()
    },
    currentYear: new Date().getFullYear(),
    footerText: footerText?.includes('common:') ? t(footerText) : footerText,
    privacyPolicyLink,
    termsOfServiceLink,
    versionNumber: version,
    showLinks: Boolean(privacyPolicyLink || termsOfServiceLink || version),
  }
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { outsideLink } from 'qv-core/config/addresses'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { logger } from 'qv-core/services/logger'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { useNavigationState } from '../NavigationState'
import { useLogout } from '../useLogout'

const log = logger('useSlideMenuFooter')

export function useSlideMenuFooter() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { isSlideMenuOpen, closeSlideMenu } = useNavigationState()
  const { refetchCurrentUser } = useCurrentUser()
  const logOut = useLogout()

  const { privacyPolicy, termsOfService, version, slideMenu } = getBrandedConfig()
  const footerText = slideMenu?.footerText
  const privacyPolicyLink = outsideLink(privacyPolicy)
  const termsOfServiceLink = outsideLink(termsOfService)

  return {
    t,
    async logout() {
      await logOut((destination) => {
        closeSlideMenu()
        navigate(destination)
      })
      // Also without a connection the person has left.
      await Promise.resolve(refetchCurrentUser()).catch((error) => log.warn(error))
    },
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

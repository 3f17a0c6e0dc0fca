import { useCurrentUser } from 'qv-core/client/currentUser'
import { outsideLink } from 'qv-core/config/addresses'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { useNavigationState } from '../NavigationState'
import { useLogout } from '../useLogout'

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
      await refetchCurrentUser()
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

import { useEffect } from 'react'
import { isMobileLayout } from '../../../dsc/style/layout'
import { useNavigationState } from '../../navigation/NavigationState'

/** On a phone, an open conversation fills the whole screen. */
export function useHiddenMobileNav() {
  const { showMobileNav, hideMobileNav } = useNavigationState()
  useEffect(() => {
    const follow = () => (isMobileLayout() ? hideMobileNav() : showMobileNav())
    follow()
    window.addEventListener('resize', follow)
    return () => {
      window.removeEventListener('resize', follow)
      showMobileNav()
    }
  }, [showMobileNav, hideMobileNav])
}

import { useEffect } from 'react'
import { isMobileLayout } from '../../../dsc/style/layout'
import { useNavigationState } from '../../navigation/NavigationState'

/** On a phone, an open conversation fills the whole screen. */
export function useHiddenMobileNav() {
  const { showMobileNav, hideMobileNav } = useNavigationState()
  useEffect(() => {
    const update = () => (isMobileLayout() ? hideMobileNav() : showMobileNav())
    update()
    window.addEventListener('resize', update)
    return () => {
      window.removeEventListener('resize', update)
      showMobileNav()
    }
  }, [showMobileNav, hideMobileNav])
}

import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useSitePictures } from '../../generic/useSitePictures'
import './SlideMenuContent.css'
import { SlideMenuFooter } from './SlideMenuFooter'
import { SlideMenuMainLinks } from './SlideMenuMainLinks'
import { SlideMenuNavigator } from './SlideMenuNavigator'

export default function SlideMenuContent() {
  const { defaultLogoBlack, siteName } = getBrandedConfig()
  const ownLogo = useSitePictures()?.logoDark
  return (
    <>
      <div className="slide-menu-main">
        <img
          className="slide-menu-logo"
          src={ownLogo || (defaultLogoBlack ?? '/images/logo.quorvane.blue.svg')}
          alt={siteName ?? 'Quorvane'}
        />
        <SlideMenuMainLinks />
        <SlideMenuFooter />
      </div>
      <SlideMenuNavigator />
    </>
  )
}

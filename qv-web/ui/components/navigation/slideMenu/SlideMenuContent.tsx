import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import './SlideMenuContent.css'
import { SlideMenuFooter } from './SlideMenuFooter'
import { SlideMenuMainLinks } from './SlideMenuMainLinks'
import { SlideMenuNavigator } from './SlideMenuNavigator'

export default function SlideMenuContent() {
  const { defaultLogoBlack, siteName } = getBrandedConfig()
  return (
    <>
      <div className="slide-menu-main">
        <img className="slide-menu-logo" src={defaultLogoBlack ?? '/images/logo.quorvane.blue.svg'} alt={siteName ?? 'Quorvane'} />
        <SlideMenuMainLinks />
        <SlideMenuFooter />
      </div>
      <SlideMenuNavigator />
    </>
  )
}

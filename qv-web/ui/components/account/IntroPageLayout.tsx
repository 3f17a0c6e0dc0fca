import { getBrandedConfig, getBrandLogos } from 'qv-core/config/brandedConfig'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import { useSitePictures } from '../generic/useSitePictures'
import './IntroPageLayout.css'

interface IntroPageLayoutProps {
  /** Replaces the site's default picture. */
  rightColumnImage?: string | null
  children: ReactNode
}

/** The layout of the sign-up, the login and similar pages: the form, and beside it a picture with the site's logo and description. */
export function IntroPageLayout({ rightColumnImage, children }: IntroPageLayoutProps) {
  const [logo, whiteLogo, , coverPhoto] = getBrandLogos()
  const siteLogo = useSitePictures()?.logoLight
  const [src, srcSet] = getBackgroundImageSet(rightColumnImage || coverPhoto, 800)
  return (
    <div className="login-wrapper">
      <div className="login-col">
        <div className="login-form-block">{children}</div>
      </div>
      <div className="login-col right-col">
        {src && <ImageSetBackground src={src} srcSet={srcSet} className="gs-background-blur login animatedBackground" />}
        <img src={siteLogo || (whiteLogo ?? logo)} alt="" className="login-image text" />
        <Welcome />
      </div>
    </div>
  )
}

function Welcome() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.account.welcome' })
  const hour = new Date().getHours()
  return (
    <p className="login-welcome">
      <strong>
        {hour < 5 || hour >= 18
          ? t('evening', 'Good evening')
          : hour < 12
            ? t('morning', 'Good morning')
            : t('afternoon', 'Good afternoon')}
      </strong>
      {getBrandedConfig().metaInfo?.description ?? t('line', 'Good to have you here.')}
    </p>
  )
}

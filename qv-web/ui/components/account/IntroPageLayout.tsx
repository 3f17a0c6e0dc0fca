import { getBrandLogos } from 'qv-core/config/brandedConfig'
import type { ReactNode } from 'react'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import './IntroPageLayout.css'

interface IntroPageLayoutProps {
  /** In place of the site's own picture. */
  rightColumnImage?: string | null
  children: ReactNode
}

/** The frame of the pages that somebody sees before he is logged in: the form, and beside it a picture with the site's logo. */
export function IntroPageLayout({ rightColumnImage, children }: IntroPageLayoutProps) {
  const [logo, whiteLogo, , coverPhoto] = getBrandLogos()
  const [src, srcSet] = getBackgroundImageSet(rightColumnImage || coverPhoto, 800)
  return (
    <div className="login-wrapper">
      <div className="login-col">
        <div className="login-form-block">{children}</div>
      </div>
      <div className="login-col right-col">
        {src && <ImageSetBackground src={src} srcSet={srcSet} className="gs-background-blur login animatedBackground" />}
        <img src={whiteLogo ?? logo} alt="" className="login-image text" />
      </div>
    </div>
  )
}

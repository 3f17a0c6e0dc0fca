import '@fontsource/mouse-memoirs/400.css'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { getBrandLogos } from 'qv-core/config/brandedConfig'
import { BALLS_ANIMATION } from '../../dsc/animation/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { Picture } from '../../dsc/image/Picture'
import { SkyForgeLogo } from './SkyForgeLogo'
import { TamberlyFrame } from './TamberlyFrame'
import './TamberlyLoader.css'

/** The back arrow of the quest edition. */
export const FAT_ARROW_LEFT_ICON = '/images/tamberly/fat-arrow-left.svg'

/** Covers the whole screen while something large is loading. */
export const TamberlyLoader = ({ loadingText = 'Building Worlds' }: { loadingText?: string }) => (
  <section className="tamberly-loader" role="status">
    <div className="tamberly-frame-overlay-layer">
      <TamberlyFrame />
    </div>
    <div className="full-screen-loader">
      <LottieAnimation lottieData={BALLS_ANIMATION} width="100%" height="100%" />
    </div>
    <div className="logo-container">
      {IS_QUEST_EDITION ? <SkyForgeLogo /> : <Picture url={getBrandLogos()[1]} disableLink />}
      <p>{loadingText}</p>
    </div>
  </section>
)

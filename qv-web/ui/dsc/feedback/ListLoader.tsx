import { SQUARE_LOADING_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'

/** Shown at the end of a list while it loads more. */
export const ListLoader = () => (
  <LottieAnimation lottieData={SQUARE_LOADING_ANIMATION} width="200" height="50" customStyle={{ marginInline: 'auto' }} />
)

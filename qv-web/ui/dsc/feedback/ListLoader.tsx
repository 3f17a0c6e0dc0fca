import { SQUARE_LOADING_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'

/** Stands at the end of a list while it fetches more. */
export const ListLoader = () => (
  <LottieAnimation lottieData={SQUARE_LOADING_ANIMATION} width="200" height="50" customStyle={{ marginInline: 'auto' }} />
)

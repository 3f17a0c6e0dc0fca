import { ROAD_ANIMATION } from '../../components/quest/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import './RainbowRoadLoading.css'

export const RainbowRoadLoading = () => (
  <div className="rainbow-road-loading" role="status">
    <LottieAnimation lottieData={ROAD_ANIMATION} customStyle={{ opacity: 1 }} />
  </div>
)

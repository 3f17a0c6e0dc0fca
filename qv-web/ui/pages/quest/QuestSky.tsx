import { QUEST_COMPLETE_ANIMATION, QUEST_PARTICLES_ANIMATION } from '../../components/quest/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'

/** The animation around a quest's picture: dust in the light, and a celebration at the end. */
export const QuestSky = ({ isComplete }: { isComplete: boolean }) => (
  <>
    <div className="header-background-image particle-container-bg">
      {isComplete ? (
        <LottieAnimation
          lottieData={QUEST_COMPLETE_ANIMATION}
          width="100%"
          height="400"
          aspectRatio="xMidYMid meet"
          customStyle={{ opacity: 1 }}
        />
      ) : (
        <LottieAnimation lottieData={QUEST_PARTICLES_ANIMATION} width="100%" height="100%" customStyle={{ opacity: 1 }} />
      )}
    </div>
    <img src="/images/quest/quest-end.svg" alt="" className={`header-bg quest-end ${isComplete}`} />
  </>
)

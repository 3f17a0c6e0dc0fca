import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import * as drawings from './drawings'
import { LottieAnimation } from './LottieAnimation'

const Animations = () => (
  <Specimens>
    {Object.entries(drawings).map(([name, lottieData]) => (
      <Specimen key={name} name={name.replace('_ANIMATION', '').replaceAll('_', ' ').toLowerCase()}>
        <LottieAnimation lottieData={lottieData} width="120" height="120" aspectRatio="xMidYMid meet" customStyle={{ opacity: 1 }} />
      </Specimen>
    ))}
  </Specimens>
)

export default { title: 'Animations', component: Animations } satisfies DesignSection

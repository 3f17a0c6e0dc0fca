import type { DesignSection } from '../../../dsc/design/DesignPage'
import { Specimen, Specimens } from '../../../dsc/design/Specimen'
import { HeroAvatar } from './HeroAvatar'
import { AVATAR_IDS, SKIN_TONES } from './heroes'

const HeroesSection = () => (
  <Specimens title="Characters">
    {AVATAR_IDS.map((avatar, index) => (
      <Specimen key={avatar} name={avatar}>
        <div style={{ width: 96 }}>
          <HeroAvatar avatar={avatar} colors={{ skinTone: SKIN_TONES[index % SKIN_TONES.length] }} />
        </div>
      </Specimen>
    ))}
  </Specimens>
)
export default { title: 'Heroes', component: HeroesSection } satisfies DesignSection

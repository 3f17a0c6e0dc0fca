import type { ComponentType } from 'react'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import type { IconProps } from './Icon'
import * as icons from './icons'
import * as pictograms from './pictograms'

const Icons = () => (
  <Specimens>
    {Object.entries<ComponentType<IconProps>>({ ...icons, ...pictograms }).map(([name, Icon]) => (
      <Specimen key={name} name={name.replace('Icon', '')}>
        <div style={{ width: 92, height: 28, display: 'grid', placeItems: 'center' }}>
          <Icon size={24} />
        </div>
      </Specimen>
    ))}
  </Specimens>
)

export default { title: 'Icons', component: Icons } satisfies DesignSection

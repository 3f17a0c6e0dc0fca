import { useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { LocationPinIcon } from '../icons'
import { useModal } from '../overlay/useModal'
import { LocationPicker } from './LocationPicker'
import type { LocationValue } from './locationValue'

function Places() {
  const { newModal } = useModal()
  const [location, setLocation] = useState<LocationValue>()
  return (
    <Specimens>
      <Specimen name="LocationPicker, in a modal">
        <Button variant="secondary" icon={<LocationPinIcon />} onClick={() => newModal(<LocationPicker onLocationSelect={setLocation} />)}>
          {location?.formatted_address ?? 'Choose a place'}
        </Button>
      </Specimen>
    </Specimens>
  )
}

export default { title: 'Places', component: Places } satisfies DesignSection

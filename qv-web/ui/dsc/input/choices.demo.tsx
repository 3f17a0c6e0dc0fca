import { useState } from 'react'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { StarIcon } from '../icons'
import { BadgeTag } from './BadgeTag'
import { Checkbox } from './Checkbox'
import { ChoiceOption } from './ChoiceOption'
import { ConsentBox } from './ConsentBox'
import { MultiSelectButtons } from './MultiSelectButtons'
import { RadioTags } from './RadioTags'
import { TagChip } from './TagChip'
import { Toggle } from './Toggle'
import { ToggleButton } from './ToggleButton'

const DAYS = ['Monday', 'Tuesday', 'Saturday'].map((day) => ({ data: day, display: day }))
const ROLES = ['Everyone', 'Members', 'Admins'].map((role) => ({ value: role, text: role }))

function Choices() {
  const [isOn, setIsOn] = useState(true)
  const [days, setDays] = useState(['Saturday'])
  const [role, setRole] = useState('Members')
  const noChange = () => undefined
  return (
    <>
      <Specimens title="Toggle and Checkbox">
        <Specimen name="on, off">
          <Toggle aria-label="Notifications" value={isOn} onChange={setIsOn} />
        </Specimen>
        <Specimen name="off">
          <Toggle aria-label="Off" onChange={noChange} />
        </Specimen>
        <Specimen name="disabled">
          <Toggle aria-label="Disabled" value disabled onChange={noChange} />
        </Specimen>
        <Specimen name="on, off">
          <Checkbox aria-label="Agree" value={isOn} onChange={setIsOn} />
        </Specimen>
        <Specimen name="off">
          <Checkbox aria-label="Off" onChange={noChange} />
        </Specimen>
        <Specimen name="disabled">
          <Checkbox aria-label="Disabled" value disabled onChange={noChange} />
        </Specimen>
        <Specimen name="in words">
          <ToggleButton name="visible" toggleValue={isOn} offOption="NO" onOption="YES" handleToggle={(_, value) => setIsOn(value)} />
        </Specimen>
      </Specimens>
      <Specimens title="BadgeTag and TagChip">
        <Specimen name="on, off">
          <BadgeTag text="Workshops" icon={<StarIcon />} value={isOn} onChange={setIsOn} />
        </Specimen>
        <Specimen name="off">
          <BadgeTag text="Music" />
        </Specimen>
        <Specimen name="disabled">
          <BadgeTag text="Archive" disabled />
        </Specimen>
        <Specimen name="still">
          <TagChip tag={{ label: 'rivers' }} />
        </Specimen>
        <Specimen name="clickable">
          <TagChip tag={{ label: 'alders' }} handleClick={noChange} />
        </Specimen>
        <Specimen name="active filter">
          <TagChip tag={{ label: 'kingfisher' }} activeFilter handleClick={noChange} />
        </Specimen>
      </Specimens>
      <Specimens title="Several, one, and consent">
        <Specimen wide name="MultiSelectButtons">
          <MultiSelectButtons title="I can come on" values={DAYS} value={days} onChange={setDays} />
        </Specimen>
        <Specimen wide name="RadioTags">
          <div>
            <RadioTags target="role" options={ROLES} selected={role} handleRadio={(_, value) => setRole(value)} />
          </div>
        </Specimen>
        <Specimen wide name="ChoiceOption">
          <div>
            {ROLES.map(({ value, text }) => (
              <ChoiceOption key={value} type="radio" name="who" text={text} checked={value === role} onChange={() => setRole(value)} />
            ))}
          </div>
        </Specimen>
        <Specimen wide name="ConsentBox">
          <ConsentBox value={isOn} onClick={setIsOn} prompt="I have read the terms of service" link="example.org/terms" required />
        </Specimen>
      </Specimens>
    </>
  )
}

export default { title: 'Choices', component: Choices } satisfies DesignSection

import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { BellIcon, PlusIcon } from '../icons'
import { Button, ButtonLink } from './Button'
import { IconButton } from './IconButton'

const VARIANTS = ['primary', 'secondary', 'quiet', 'danger'] as const

const STATES = ['hovered', 'pressed', 'focused'] as const

const Buttons = () => (
  <>
    {VARIANTS.map((variant) => (
      <Specimens key={variant} title={variant}>
        <Specimen name="resting">
          <Button variant={variant}>Follow</Button>
        </Specimen>
        {STATES.map((state) => (
          <Specimen key={state} name={state} state={state}>
            <Button variant={variant}>Follow</Button>
          </Specimen>
        ))}
        <Specimen name="with icon">
          <Button variant={variant} icon={<PlusIcon />}>
            New chapter
          </Button>
        </Specimen>
        <Specimen name="small">
          <Button variant={variant} size="small">
            Follow
          </Button>
        </Specimen>
        <Specimen name="disabled">
          <Button variant={variant} disabled>
            Follow
          </Button>
        </Specimen>
        <Specimen name="loading">
          <Button variant={variant} loading>
            Follow
          </Button>
        </Specimen>
      </Specimens>
    ))}
    <Specimens title="icon buttons">
      {VARIANTS.map((variant) => (
        <Specimen key={variant} name={variant}>
          <IconButton label="Notifications" variant={variant}>
            <BellIcon />
          </IconButton>
        </Specimen>
      ))}
      <Specimen name="small">
        <IconButton label="Notifications" size="small">
          <BellIcon />
        </IconButton>
      </Specimen>
      <Specimen name="disabled">
        <IconButton label="Notifications" disabled>
          <BellIcon />
        </IconButton>
      </Specimen>
    </Specimens>
    <Specimens title="link">
      <ButtonLink to="#" variant="secondary">
        Open the library
      </ButtonLink>
    </Specimens>
  </>
)

export default { title: 'Buttons', component: Buttons } satisfies DesignSection

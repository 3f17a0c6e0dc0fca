import { IconButton } from '../button/IconButton'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { ChevronRightIcon, PlusIcon } from '../icons'
import { Row, RowButton, RowLink } from './Row'

const add = (
  <IconButton label="Add">
    <PlusIcon />
  </IconButton>
)

const Lists = () => (
  <Specimens title="Rows">
    <Specimen wide name="leads somewhere">
      <Row avatar={{ name: 'River Commons', isPerson: false }} end={<ChevronRightIcon />}>
        <RowLink to="#">River Commons</RowLink>
        <p>We look after nine kilometres of riverbank, together.</p>
      </Row>
    </Specimen>
    <Specimen wide name="chosen, with a mark and a button of its own">
      <Row avatar={{ name: 'Noor Bakker' }} end={add}>
        <RowButton aria-pressed>
          Noor Bakker <small>Invited</small>
        </RowButton>
        <p>River warden.</p>
      </Row>
    </Specimen>
    <Specimen wide name="a very long word">
      <Row avatar={{ name: 'Donau Li' }} end={add}>
        <strong>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</strong>
      </Row>
    </Specimen>
  </Specimens>
)

export default { title: 'Lists', component: Lists } satisfies DesignSection

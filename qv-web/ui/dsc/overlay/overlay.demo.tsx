import { useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimens } from '../design/Specimen'
import { BookIcon } from '../icons'
import { CenterModalHeaderFooter } from './CenterModalHeaderFooter'
import { FullScreenController } from './FullScreenController'
import { Lightbox } from './Lightbox'
import { ModalLoading } from './ModalLoading'
import { type ModalOptions, ModalType } from './modalTypes'
import { OverlayMenuLink, OverlayMenuSection } from './OverlayMenu'
import { useConfirmation } from './useConfirmation'
import { useModal } from './useModal'

function Content() {
  const { newModal, closeModal } = useModal()
  return (
    <CenterModalHeaderFooter title="Spring clean-up" subtitle="River Commons" buttonText="Save" onClick={closeModal}>
      <p>Gloves, boots and something warm to drink. We meet at the old mill and walk upstream from there.</p>
      <p style={{ marginBlock: 'var(--space-4)' }}>
        <Button variant="secondary" onClick={() => newModal(<Content />)}>
          Open another one
        </Button>
      </p>
    </CenterModalHeaderFooter>
  )
}

const KINDS: [name: string, type: ModalType, options?: ModalOptions][] = [
  ['Center', ModalType.Center],
  ['Center that asks', ModalType.Center, { confirmClose: 'Are you sure you want to cancel?' }],
  ['Left', ModalType.Left],
  ['Right', ModalType.Right],
  ['Full screen', ModalType.FullScreen],
  ['Sheet', ModalType.Mobile],
  ['Sheet with a button', ModalType.Mobile, { customCloseButton: true }],
]

function Overlays() {
  const { newModal } = useModal()
  const ask = useConfirmation()
  const [panelOpen, setPanelOpen] = useState(false)
  const [lightboxOpen, setLightboxOpen] = useState(false)
  const [answer, setAnswer] = useState('')
  return (
    <>
      <Specimens title="Modals">
        {KINDS.map(([name, type, options]) => (
          <Button key={name} variant="secondary" onClick={() => newModal(<Content />, options, { desktop: type, mobile: type })}>
            {name}
          </Button>
        ))}
        <Button variant="secondary" onClick={() => newModal(<ModalLoading message="Creating the group" />, { className: 'no-min-height' })}>
          Loading
        </Button>
      </Specimens>
      <Specimens title="Question">
        <Button
          variant="secondary"
          onClick={() =>
            ask(
              'Leave the group “River Commons”?',
              () => setAnswer('Ok'),
              () => setAnswer('Cancel'),
            )
          }
        >
          Ask
        </Button>
        {answer}
      </Specimens>
      <Specimens title="Panels as large as the page">
        <Button variant="secondary" onClick={() => setPanelOpen(true)}>
          Full-screen panel
        </Button>
        <Button variant="secondary" onClick={() => setLightboxOpen(true)}>
          Lightbox
        </Button>
      </Specimens>
      <FullScreenController open={panelOpen} setOpen={setPanelOpen} title="Sort">
        <OverlayMenuSection>
          <OverlayMenuLink primary data={{ _id: 'library', name: 'Library', icon: <BookIcon /> }} />
        </OverlayMenuSection>
        <OverlayMenuSection title="Order" enableToggle>
          <OverlayMenuLink data={{ _id: 'recent', name: 'Recent' }} selected />
          <OverlayMenuLink data={{ _id: 'top', name: 'Top' }} />
        </OverlayMenuSection>
      </FullScreenController>
      <Lightbox isMounted={lightboxOpen} close={() => setLightboxOpen(false)}>
        <Content />
        <Button variant="quiet" onClick={() => setLightboxOpen(false)}>
          Close
        </Button>
      </Lightbox>
    </>
  )
}

export default { title: 'Modals and panels', component: Overlays } satisfies DesignSection

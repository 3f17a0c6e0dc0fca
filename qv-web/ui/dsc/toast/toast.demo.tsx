import { use } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimens } from '../design/Specimen'
import { ToastPosition, useNewToastActions } from './NewToastProvider'
import { TOAST_POSITION_RESPONSIVE, TOAST_POSITION_TOP, ToastContext } from './ToastProvider'

function Toasts() {
  const { showToast, showCustomToast, hideToast } = use(ToastContext)
  const { newToast, closeToast } = useNewToastActions()
  const card = (
    <div style={{ padding: 'var(--space-5)' }}>
      <p style={{ marginBlockEnd: 'var(--space-3)' }}>Keep what you have made: claim your account.</p>
      <Button size="small" onClick={closeToast}>
        Close
      </Button>
    </div>
  )
  return (
    <>
      <Specimens title="Toast">
        <Button variant="secondary" onClick={() => showToast('Tasks created', null, 6000)}>
          Text
        </Button>
        <Button variant="secondary" onClick={() => showToast('Posted successfully.', 'example', 6000, TOAST_POSITION_TOP)}>
          With a link, at the top
        </Button>
        <Button
          variant="secondary"
          onClick={() =>
            showCustomToast(
              'Add Quorvane to your home screen',
              null,
              8000,
              TOAST_POSITION_RESPONSIVE,
              '/images/defaults/thumbs/Default-Q.jpg',
              <Button size="small" onClick={hideToast}>
                Add
              </Button>,
            )
          }
        >
          Custom
        </Button>
      </Specimens>
      <Specimens title="Floating card">
        <Button variant="secondary" onClick={() => newToast(card)}>
          Where the width wants it
        </Button>
        <Button variant="secondary" onClick={() => newToast(card, { position: ToastPosition.TOP_LEFT })}>
          Top left
        </Button>
      </Specimens>
    </>
  )
}

export default { title: 'Toasts', component: Toasts } satisfies DesignSection

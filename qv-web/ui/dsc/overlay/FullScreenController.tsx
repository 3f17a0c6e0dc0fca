import type { MouseEvent, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../button/IconButton'
import { ArrowLeftIcon } from '../icons'
import './FullScreenController.css'
import { CloseGuardContext, useCloseGuard } from './useCloseGuard'
import { useOverlay } from './useOverlay'
import { withPortal } from './withPortal'

interface FullScreenControllerProps {
  open: boolean
  setOpen: (open: boolean) => void
  /** Hides the panel temporarily, without closing it. */
  hide?: boolean
  title?: ReactNode
  children: ReactNode
}

function FullScreenPanel({ open, setOpen, hide = false, title, children }: FullScreenControllerProps) {
  const { t } = useTranslation()
  const shown = open && !hide
  const { guard, leave, fields } = useCloseGuard(() => setOpen(false), { isOpen: open })
  const panel = useOverlay(shown, leave)
  const close = (event: MouseEvent) => {
    event.stopPropagation()
    leave()
  }
  return (
    <>
      {open && <button type="button" tabIndex={-1} aria-hidden="true" className="full-screen-controller-dimmer" onClick={close} />}
      <div
        ref={panel}
        role="dialog"
        aria-modal="true"
        aria-label={typeof title === 'string' ? title : undefined}
        tabIndex={-1}
        inert={!shown}
        {...fields}
        className={`full-screen-controller ${shown ? '' : open ? 'hidden-below' : 'closed'}`.trimEnd()}
      >
        <header className="overlay-module-header">
          <div className="overlay-module-header-content-container">
            <IconButton label={t('common:back', 'Back')} onClick={close}>
              <ArrowLeftIcon size={24} />
            </IconButton>
            <h2>{title}</h2>
          </div>
        </header>
        <CloseGuardContext value={guard}>{children}</CloseGuardContext>
      </div>
    </>
  )
}

/** A page-sized panel over the page. Modals are displayed above it. */
export const FullScreenController = withPortal(FullScreenPanel, 'modal-mid-root')

/** A page-sized panel above everything else, including modals. */
export const SuperFullScreenController = withPortal(FullScreenPanel, 'modal-super-root')

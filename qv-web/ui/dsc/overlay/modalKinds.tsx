import { type CSSProperties, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../button/IconButton'
import { SideMenuToggleButton } from '../button/SideMenuToggleButton'
import { CloseIcon } from '../icons'
import { MODAL_CLOSE_DELAY, useModalActions } from './ModalStackProvider'
import './modalKinds.css'
import { ClosingContext } from './Lightbox'
import type { ModalOptions } from './modalTypes'
import { useConfirmation } from './useConfirmation'
import { useOverlay } from './useOverlay'

export interface ModalProps {
  component: ReactNode
  options: ModalOptions
  open: boolean
}

const classes = (...names: (string | false | undefined)[]) => names.filter(Boolean).join(' ')

/** How the person leaves a modal, whichever way they take. */
function useCloseRequest({ confirmClose, confirmationClassName, onClose }: ModalOptions) {
  const { closeModal } = useModalActions()
  const ask = useConfirmation({ widen: true, className: confirmationClassName })
  return () => {
    if (confirmClose) {
      // The question's own modal must have left the stack, else it would be the one that is closed.
      ask(confirmClose, () => setTimeout(closeModal, MODAL_CLOSE_DELAY + 50))
      return
    }
    onClose?.()
    closeModal()
  }
}

interface FrameProps {
  id: string
  options: ModalOptions
  open: boolean
  className?: string
  panelClassName: string
  dimmerClassName: string
  /** Stands beside the panel and moves with it. */
  aside?: ReactNode
  children: (close: () => void) => ReactNode
}

function ModalFrame({ id, options, open, className, panelClassName, dimmerClassName, aside, children }: FrameProps) {
  // What stands in the modal knows best whether something would be lost.
  const [question, setQuestion] = useState<string>()
  const close = useCloseRequest(question ? { ...options, confirmClose: question } : options)
  const panel = useOverlay(open, close)
  return (
    <div id={id} inert={!open} className={classes('modal', id, className, open ? 'open' : 'closed', options.hideDimmer && 'hide-dimmer')}>
      <button
        type="button"
        tabIndex={-1}
        aria-hidden="true"
        aria-label="modal-dimmer"
        className={classes('modal-dimmer', dimmerClassName)}
        onClick={close}
      />
      <div ref={panel} role="dialog" aria-modal="true" tabIndex={-1} className="modal-frame">
        {aside}
        <section className={classes('modal-panel', panelClassName)}>
          <ClosingContext value={{ setQuestion, leave: close }}>{children(close)}</ClosingContext>
        </section>
      </div>
    </div>
  )
}

const panelClasses = ({ widen, addShadow }: ModalOptions, ...more: (string | undefined)[]) =>
  classes(widen && 'widen', addShadow && 'add-shadow', ...more)

export function CenterModal({ component, options, open }: ModalProps) {
  const { t } = useTranslation()
  const className = options.className || 'd-c-modal'
  return (
    <ModalFrame
      id="center-modal"
      options={options}
      open={open}
      className={className}
      panelClassName={panelClasses(options, className, options.sectionClassName)}
      dimmerClassName="center-modal-dimmer"
    >
      {(close) => (
        <>
          {!options.hideButton && (
            <IconButton className="center-modal-x" label={t('common:close', 'Close')} onClick={close}>
              <CloseIcon />
            </IconButton>
          )}
          {component}
        </>
      )}
    </ModalFrame>
  )
}

export function FullScreenModal({ component, options, open }: ModalProps) {
  return (
    <ModalFrame
      id="full-screen-modal"
      options={options}
      open={open}
      className={options.className}
      panelClassName={panelClasses(options, options.className, options.sectionClassName)}
      dimmerClassName="full-screen-modal-dimmer"
    >
      {() => component}
    </ModalFrame>
  )
}

export function RightModal({ component, options, open }: ModalProps) {
  return (
    <ModalFrame
      id="right-modal"
      options={options}
      open={open}
      className={options.className}
      panelClassName={panelClasses(options, options.className)}
      dimmerClassName="right-modal-dimmer"
    >
      {() => component}
    </ModalFrame>
  )
}

export function LeftModal({ component, options, open }: ModalProps) {
  const { t } = useTranslation()
  const { closeModal } = useModalActions()
  const { foreground = 'var(--ink-soft)', background = 'var(--surface)' } = options.buttonColors ?? {}
  return (
    <ModalFrame
      id="left-modal"
      options={options}
      open={open}
      className={options.className}
      panelClassName={panelClasses(options, options.className)}
      dimmerClassName="left-modal-dimmer"
      aside={
        <SideMenuToggleButton
          label={t('common:close', 'Close')}
          className="left-modal-close-button"
          style={{ '--foreground': foreground, '--background': background } as CSSProperties}
          onClick={closeModal}
        />
      }
    >
      {() => component}
    </ModalFrame>
  )
}

export function MobileMenuModal({ component, options, open }: ModalProps) {
  const { t } = useTranslation()
  const { closeModal } = useModalActions()
  return (
    <ModalFrame
      id="mobile-menu"
      options={options}
      open={open}
      panelClassName={panelClasses(options, options.className, options.sectionClassName)}
      dimmerClassName="mobile-menu-dimmer"
      aside={
        options.customCloseButton && (
          <IconButton
            label={t('common:close', 'Close')}
            className={classes('mobile-menu-close-button', options.customCloseButtonClass)}
            onClick={closeModal}
          >
            <CloseIcon />
          </IconButton>
        )
      }
    >
      {() => (
        <>
          <div role="presentation" className="mobile-menu-notch" />
          {component}
        </>
      )}
    </ModalFrame>
  )
}

import type { CSSProperties, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../button/IconButton'
import { SideMenuToggleButton } from '../button/SideMenuToggleButton'
import { CloseIcon } from '../icons'
import { Lightbox } from './Lightbox'
import { useModalActions } from './ModalStackProvider'
import './modalKinds.css'
import type { ModalOptions } from './modalTypes'
import { CloseGuardContext, useCloseGuard } from './useCloseGuard'
import { useConfirmation } from './useConfirmation'
import { useOverlay } from './useOverlay'

export interface ModalProps {
  component: ReactNode
  options: ModalOptions
  open: boolean
}

const classes = (...names: (string | false | undefined)[]) => names.filter(Boolean).join(' ')

/** Guards every way in which the user can close a modal. */
function useModalCloseGuard({ confirmClose, confirmationClassName, onClose }: ModalOptions, isOpen: boolean) {
  const { closeModal } = useModalActions()
  const ask = useConfirmation({ widen: true, className: confirmationClassName })
  function close() {
    if (!confirmClose) onClose?.()
    closeModal()
  }
  return useCloseGuard(close, { isOpen, confirm: confirmClose, ask })
}

interface FrameProps {
  id: string
  options: ModalOptions
  open: boolean
  className?: string
  panelClassName: string
  dimmerClassName: string
  /** Displayed beside the panel, and moves with it. */
  aside?: (close: () => void) => ReactNode
  children: (close: () => void) => ReactNode
}

function ModalFrame({ id, options, open, className, panelClassName, dimmerClassName, aside, children }: FrameProps) {
  const { guard, leave: close, fields } = useModalCloseGuard(options, open)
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
        {aside?.(close)}
        <section {...fields} className={classes('modal-panel', panelClassName)}>
          <CloseGuardContext value={guard}>{children(close)}</CloseGuardContext>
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

export function LightboxModal({ component, options, open }: ModalProps) {
  const { closeModal } = useModalActions()
  function close() {
    options.onClose?.()
    closeModal()
  }
  return (
    <Lightbox isMounted={open} close={close}>
      {component}
    </Lightbox>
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
  const { foreground = 'var(--ink-soft)', background = 'var(--surface)' } = options.buttonColors ?? {}
  return (
    <ModalFrame
      id="left-modal"
      options={options}
      open={open}
      className={options.className}
      panelClassName={panelClasses(options, options.className)}
      dimmerClassName="left-modal-dimmer"
      aside={(close) => (
        <SideMenuToggleButton
          label={t('common:close', 'Close')}
          className="left-modal-close-button"
          style={{ '--foreground': foreground, '--background': background } as CSSProperties}
          onClick={close}
        />
      )}
    >
      {() => component}
    </ModalFrame>
  )
}

export function MobileMenuModal({ component, options, open }: ModalProps) {
  const { t } = useTranslation()
  return (
    <ModalFrame
      id="mobile-menu"
      options={options}
      open={open}
      panelClassName={panelClasses(options, options.className, options.sectionClassName)}
      dimmerClassName="mobile-menu-dimmer"
      aside={(close) =>
        options.customCloseButton && (
          <IconButton
            label={t('common:close', 'Close')}
            className={classes('mobile-menu-close-button', options.customCloseButtonClass)}
            onClick={close}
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

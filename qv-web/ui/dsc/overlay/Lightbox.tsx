import { type ReactNode, useEffect, useState } from 'react'
import './Lightbox.css'
import { CloseGuardContext, useCloseGuard } from './useCloseGuard'
import { useOverlay } from './useOverlay'
import { withPortal } from './withPortal'

interface LightboxProps {
  isMounted: boolean
  /** How long the lightbox stays after `isMounted` has become false, in ms, so that it can fade out. */
  delayTime?: number
  close?: () => void
  darkMode?: boolean
  inverted?: boolean
  extraModalBodyClass?: string
  /** A function receives `close`, which does nothing once this lightbox has been closed, even if it is open again. */
  children: ReactNode | ((close: () => void) => ReactNode)
}

/** Content on a white page. The caller renders it in place. To open one as part of the modal stack, use `ModalType.Lightbox`. */
export function Lightbox({ delayTime = 500, ...props }: LightboxProps) {
  const { isMounted } = props
  const [isRendered, setIsRendered] = useState(isMounted)
  if (isMounted && !isRendered) setIsRendered(true)
  useEffect(() => {
    if (isMounted) return
    const timer = setTimeout(() => setIsRendered(false), delayTime)
    return () => clearTimeout(timer)
  }, [isMounted, delayTime])
  return isRendered && <LightboxLayer {...props} />
}

const LightboxLayer = withPortal(function LightboxLayer(props: LightboxProps) {
  const { isMounted, close, darkMode = false, inverted = false, extraModalBodyClass = '', children } = props
  const { guard, leave, closeThis, fields } = useCloseGuard(() => close?.(), { isOpen: isMounted })
  const panel = useOverlay(isMounted, leave)
  const fade = isMounted ? 'fadein' : 'fadeout'
  return (
    <>
      <button type="button" tabIndex={-1} aria-hidden="true" className={`lightbox-dimmer lightbox-white ${fade}`} onClick={leave} />
      <div inert={!isMounted} className={`lightbox-wrapper ${fade}`}>
        <div className={`edit-screen-container ${inverted ? 'inverted' : ''} ${darkMode ? 'lightbox-dark-mode' : ''}`}>
          <div ref={panel} role="dialog" aria-modal="true" tabIndex={-1} {...fields} className={`modal-body ${extraModalBodyClass}`}>
            <CloseGuardContext value={guard}>{typeof children === 'function' ? children(closeThis) : children}</CloseGuardContext>
          </div>
        </div>
      </div>
    </>
  )
}, 'modal-mid-root')

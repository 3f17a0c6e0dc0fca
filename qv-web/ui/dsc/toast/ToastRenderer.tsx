import { use, useEffect } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { IconButton } from '../button/IconButton'
import { CloseIcon } from '../icons'
import { ToastContext, type ToastPositionName } from './ToastProvider'
import './ToastRenderer.css'

const CONTAINERS: Record<ToastPositionName, { container: string; suffix: string }> = {
  bottom: { container: 'new-post-submission-confirmation-container', suffix: '' },
  top: { container: 'new-post-submission-confirmation-container-top', suffix: '-top' },
  responsive: { container: 'toast-responsive', suffix: '-responsive' },
}

/** Renders the toast above everything else. Mounted once. */
export function ToastRenderer() {
  const { toast, hideToast } = use(ToastContext)
  const { isVisible, duration, isCustomToast } = toast

  // Each toast gets its full time.
  // biome-ignore lint/correctness/useExhaustiveDependencies: `toast` is a new object each time
  useEffect(() => {
    if (!isVisible) return
    const timer = setTimeout(hideToast, duration)
    return () => clearTimeout(timer)
  }, [toast])

  const root = document.getElementById('modal-super-root')
  if (!root) return null

  const { container, suffix } = CONTAINERS[toast.position] ?? CONTAINERS.bottom
  const transition = `toast-${isVisible ? 'open' : 'close'}-transition${suffix}`
  return createPortal(
    <div role="status" className="toast-container-top">
      <div className={container}>
        <div
          inert={!isVisible}
          className={`new-post-submission-confirmation ${transition} ${isCustomToast ? 'custom-toast-container' : ''}`.trimEnd()}
        >
          {isCustomToast ? <CustomToast /> : <PlainToast />}
        </div>
      </div>
    </div>,
    root,
  )
}

function PlainToast() {
  const { t } = useTranslation()
  const { toast, hideToast } = use(ToastContext)
  return (
    <>
      <span>{toast.toastText}</span>
      {toast.toastLink && (
        <Link className="notification-link" to={`/c/${toast.toastLink}`} onClick={hideToast}>
          {t('common:view', 'View')}
        </Link>
      )}
      <IconButton size="small" className="close-notification" label={t('common:close', 'Close')} onClick={hideToast}>
        <CloseIcon size={18} />
      </IconButton>
    </>
  )
}

function CustomToast() {
  const { toast } = use(ToastContext)
  return (
    <>
      <div className="custom-toast-header-wrap">
        {toast.toastImage && (
          <div className="custom-toast-img-wrap">
            <img className="custom-toast-img" src={toast.toastImage} alt="app-icon" />
          </div>
        )}
        <div className="custom-toast-text-wrap">
          <p className="custom-toast-text">{toast.toastText}</p>
        </div>
      </div>
      {toast.toastFooterBtns && <div className="custom-toast-footer-container">{toast.toastFooterBtns}</div>}
    </>
  )
}

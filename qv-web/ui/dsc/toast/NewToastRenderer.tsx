import { useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'
import { isMobileLayout } from '../style/layout'
import { ToastPosition, useNewToastState } from './NewToastProvider'
import './NewToastRenderer.css'

const defaultPosition = () => (isMobileLayout() ? ToastPosition.BOTTOM : ToastPosition.BOTTOM_RIGHT)

function onResize(notify: () => void) {
  window.addEventListener('resize', notify)
  return () => window.removeEventListener('resize', notify)
}

/** Renders the floating card. Mounted once. */
export function NewToastRenderer() {
  const { component, options, open } = useNewToastState().toast
  const position = useSyncExternalStore(onResize, defaultPosition)
  const root = document.getElementById('modal-mid-root')
  if (!root) return null

  const positionClass = (options?.position ?? position).toLowerCase().replace('_', '-')
  return createPortal(
    <aside
      role="status"
      inert={!open}
      className={['new-toast', options?.className, open ? 'open' : 'closed', positionClass].filter(Boolean).join(' ')}
    >
      {component}
    </aside>,
    root,
  )
}

import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useState } from 'react'

export const ToastPosition = {
  TOP: 'TOP',
  TOP_RIGHT: 'TOP_RIGHT',
  RIGHT: 'RIGHT',
  BOTTOM_RIGHT: 'BOTTOM_RIGHT',
  BOTTOM: 'BOTTOM',
  BOTTOM_LEFT: 'BOTTOM_LEFT',
  LEFT: 'LEFT',
  TOP_LEFT: 'TOP_LEFT',
} as const
export type ToastPosition = (typeof ToastPosition)[keyof typeof ToastPosition]

export interface NewToastOptions {
  className?: string
  /** By default it depends on the window's width. */
  position?: ToastPosition
}

export interface NewToastState {
  component: ReactNode
  options?: NewToastOptions
  open: boolean
}

interface NewToastActions {
  newToast: (component: ReactNode, options?: NewToastOptions) => void
  closeToast: () => void
}

const [useNewToastState, NewToastStateProvider] = createCtx<{ toast: NewToastState }>()
const [useNewToastActions, NewToastActionsProvider] = createCtx<NewToastActions>()

export { useNewToastActions, useNewToastState }

const EMPTY: NewToastState = { component: null, open: false }

/** A floating card with any content, shown until it is closed. */
export function NewToastProvider({ children }: { children: ReactNode }) {
  const [toast, setToast] = useState(EMPTY)
  const [actions] = useState(() => createNewToastActions(setToast))
  return (
    <NewToastStateProvider value={{ toast }}>
      <NewToastActionsProvider value={actions}>{children}</NewToastActionsProvider>
    </NewToastStateProvider>
  )
}

function createNewToastActions(setToast: (change: (toast: NewToastState) => NewToastState) => void): NewToastActions {
  let clearTimer: ReturnType<typeof setTimeout> | undefined
  return {
    newToast(component, options) {
      clearTimeout(clearTimer)
      setTimeout(() => setToast(() => ({ component, options, open: true })), 10)
    },
    closeToast() {
      setToast((toast) => ({ ...toast, open: false }))
      clearTimeout(clearTimer)
      clearTimer = setTimeout(() => setToast(() => EMPTY), 300)
    },
  }
}

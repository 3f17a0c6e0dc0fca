import { createContext, type ReactNode, useMemo, useReducer } from 'react'

export const TOAST_POSITION_TOP = 'top'
/** At the bottom on phones, at the top right on wide windows. */
export const TOAST_POSITION_RESPONSIVE = 'responsive'

export type ToastPositionName = 'bottom' | typeof TOAST_POSITION_TOP | typeof TOAST_POSITION_RESPONSIVE

interface ToastMessage {
  toastText: string
  /** The card that "View" opens. */
  toastLink: string | null
  duration: number
  position: ToastPositionName
}

export interface ToastState extends ToastMessage {
  toastImage: string | null
  toastFooterBtns: ReactNode
  isVisible: boolean
  isCustomToast: boolean
}

type ToastAction =
  | ({ type: 'SHOW_TOAST' } & ToastMessage)
  | ({ type: 'SHOW_CUSTOM_TOAST' } & ToastMessage & Pick<ToastState, 'toastImage' | 'toastFooterBtns'>)
  | { type: 'HIDE_TOAST' }

interface ToastContextValue {
  toast: ToastState
  showToast: (text: string, link?: string | null, duration?: number, position?: ToastPositionName) => void
  showCustomToast: (
    text: string,
    link?: string | null,
    duration?: number,
    position?: ToastPositionName,
    image?: string | null,
    footerButtons?: ReactNode,
  ) => void
  hideToast: () => void
}

const DURATION = 150_000

const HIDDEN: ToastState = {
  toastText: '',
  toastLink: '',
  toastImage: null,
  toastFooterBtns: null,
  duration: DURATION,
  position: 'bottom',
  isVisible: false,
  isCustomToast: false,
}

/** A hidden toast keeps its text while it slides out. */
function toastReducer(state: ToastState, { type, ...message }: ToastAction): ToastState {
  if (type === 'HIDE_TOAST') return { ...state, isVisible: false }
  return { ...state, ...message, isVisible: true, isCustomToast: type === 'SHOW_CUSTOM_TOAST' }
}

export const ToastContext = createContext<ToastContextValue>(null!)

/** Shows one short message at a time. */
export function ToastProvider({ children }: { children: ReactNode }) {
  const [toast, dispatch] = useReducer(toastReducer, HIDDEN)
  const actions = useMemo<Omit<ToastContextValue, 'toast'>>(
    () => ({
      showToast: (toastText, toastLink = null, duration = DURATION, position = 'bottom') =>
        dispatch({ type: 'SHOW_TOAST', toastText, toastLink, duration, position }),
      showCustomToast: (toastText, toastLink = null, duration = DURATION, position = 'bottom', toastImage = null, toastFooterBtns = null) =>
        dispatch({ type: 'SHOW_CUSTOM_TOAST', toastText, toastLink, duration, position, toastImage, toastFooterBtns }),
      hideToast: () => dispatch({ type: 'HIDE_TOAST' }),
    }),
    [],
  )
  return <ToastContext value={{ toast, ...actions }}>{children}</ToastContext>
}

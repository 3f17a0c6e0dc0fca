import { createCtx } from 'qv-core/utilities/createCtx'
import { isValidElement, type ReactNode, useState } from 'react'
import type { ModalEntry, ModalOptions, ResponsiveModalType } from './modalTypes'

/** Screens open the next modal and then close all others. This delay, in ms, keeps the new one from being closed too. */
export const MODAL_OPEN_DELAY = 10
/** How long a modal takes to close, in ms. */
export const MODAL_CLOSE_DELAY = 300

interface ModalState {
  modals: ModalEntry[]
}

/** For the code that opens a modal. */
export interface OpenedModal {
  /** True from the call that opens the modal until it is closed. */
  isOpen(): boolean
  close(): void
  /** Also closes all modals below it. */
  closeAll(): void
}

export type ModalContent = ReactNode | ((opened: OpenedModal) => ReactNode)

export interface ModalActions {
  newModal(content: ModalContent, type: ResponsiveModalType, options?: ModalOptions): OpenedModal
  /** Replaces the content of the modal in which this is called. */
  replaceModal(component: ReactNode, options?: ModalOptions): void
  /** Closes the modal in which this is called. Returns false if that modal was already closed; no other one closes in its place. */
  closeModal(): boolean
  /** Also closes all modals below it. On a page it closes every modal. */
  closeAllModals(): void
}

const [useModalState, ModalStateProvider] = createCtx<ModalState>()
const [useModalActions, ModalActionsProvider] = createCtx<ModalActions>()

export { ModalActionsProvider, useModalActions, useModalState }

export function ModalStackProvider({ children }: { children: ReactNode }) {
  const [modals, setModals] = useState<ModalEntry[]>([])
  const [actions] = useState(() => createModalActions(setModals))
  return (
    <ModalStateProvider value={{ modals }}>
      <ModalActionsProvider value={actions}>{children}</ModalActionsProvider>
    </ModalStateProvider>
  )
}

function createModalActions(show: (modals: ModalEntry[]) => void): ModalActions {
  let modals: ModalEntry[] = []
  let lastId = 0
  const update = (next: ModalEntry[]) => {
    modals = dimBehindTop(next)
    show(modals)
  }

  function close(matches: (id: number) => boolean) {
    const closing = modals.filter(({ open, id }) => open && matches(id)).map(({ id }) => id)
    if (closing.length === 0) return false
    update(modals.map((modal) => (closing.includes(modal.id) ? { ...modal, open: false } : modal)))
    setTimeout(() => update(modals.filter(({ id }) => !closing.includes(id))), MODAL_CLOSE_DELAY)
    return true
  }

  function newModal(content: ModalContent, type: ResponsiveModalType, options: ModalOptions = {}): OpenedModal {
    lastId += 1
    const id = lastId
    let isOpening = true
    const isThis = (other: number) => other === id
    const isThisOrBelow = (other: number) => other <= id
    /** The modal actions for the content of this modal. */
    const actions: ModalActions = {
      newModal,
      replaceModal: (component, options = {}) =>
        update(modals.map((modal) => (isThis(modal.id) ? { ...modal, component, options } : modal))),
      closeModal: () => close(isThis),
      closeAllModals() {
        if (modals.some((modal) => isThis(modal.id))) close(isThisOrBelow)
      },
    }
    const createClose = (matches: (other: number) => boolean) => () => {
      clearTimeout(opening)
      isOpening = false
      close(matches)
    }
    const opened = {
      isOpen: () => isOpening || modals.some(({ open, id }) => open && isThis(id)),
      close: createClose(isThis),
      closeAll: createClose(isThisOrBelow),
    }
    const component = typeof content === 'function' ? content(opened) : content
    const opening = setTimeout(() => {
      isOpening = false
      // If a modal with the same component is still closing, the new one replaces it.
      const others = modals.filter((other) => other.open || !hasSameType(other.component, component))
      update([...others, { component, type, options, actions, open: true, id }])
    }, MODAL_OPEN_DELAY)
    return opened
  }

  // The actions for pages. A page isn't inside a modal, so `replaceModal` and `closeModal` do nothing there.
  return { newModal, replaceModal: () => undefined, closeModal: () => false, closeAllModals: () => void close(() => true) }
}

const hasSameType = (one: ReactNode, other: ReactNode) => isValidElement(one) && isValidElement(other) && one.type === other.type

const dimBehindTop = (modals: ModalEntry[]) =>
  modals.map((modal, index) => ({ ...modal, options: { ...modal.options, hideDimmer: index < modals.length - 1 } }))

import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useState } from 'react'
import type { ModalEntry, ModalOptions, ResponsiveModalType } from './modalTypes'

/** Screens open the next modal and then close their own: the new one must not be on top yet. */
export const MODAL_OPEN_DELAY = 10
/** The time in which a modal leaves. */
export const MODAL_CLOSE_DELAY = 300

interface ModalState {
  modals: ModalEntry[]
}

interface ModalActions {
  newModal: (component: ReactNode, type: ResponsiveModalType, options?: ModalOptions) => void
  replaceModal: (component: ReactNode, options?: ModalOptions) => void
  closeModal: () => void
  closeAllModals: () => void
}

const [useModalState, ModalStateProvider] = createCtx<ModalState>()
const [useModalActions, ModalActionsProvider] = createCtx<ModalActions>()

export { useModalActions, useModalState }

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
  const update = (next: ModalEntry[]) => {
    modals = next.length === modals.length ? next : dimBehindTop(next)
    show(modals)
  }

  return {
    newModal(component, type, options = {}) {
      setTimeout(() => {
        const id = (modals.at(-1)?.id ?? 0) + 1
        update([...modals, { component, type, options, open: true, id }])
      }, MODAL_OPEN_DELAY)
    },
    replaceModal(component, options = {}) {
      update(modals.map((modal, index) => (index === modals.length - 1 ? { ...modal, component, options } : modal)))
    },
    closeModal() {
      const top = modals.findLast(({ open, options }) => open || !options.isQuestion)
      if (!top?.open) return
      update(modals.map((modal) => (modal === top ? { ...modal, open: false } : modal)))
      setTimeout(() => update(modals.filter((modal) => modal.id !== top.id)), MODAL_CLOSE_DELAY)
    },
    closeAllModals() {
      const last = modals.at(-1)?.id ?? 0
      update(modals.map((modal) => ({ ...modal, open: false })))
      // One that was opened meanwhile stays.
      setTimeout(() => update(modals.filter(({ id }) => id > last)), MODAL_CLOSE_DELAY)
    },
  }
}

const dimBehindTop = (modals: ModalEntry[]) =>
  modals.map((modal, index) => ({ ...modal, options: { ...modal.options, hideDimmer: index < modals.length - 1 } }))

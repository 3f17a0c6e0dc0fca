import { type ComponentType, createContext, type ReactNode, useState } from 'react'
import { useModalActions } from '../overlay/ModalStackProvider'
import { useConfirmation } from '../overlay/useConfirmation'

export interface SidebarState {
  isVisible: boolean
  /** The name of the panel to show. */
  componentType: string | null
  /** Passed to the panel, which calls it when it has changed something. */
  passThruFunc: (() => void) | null
  /** The component to show if `componentType` is "Component". */
  directComponent: ComponentType | null
  options: Record<string, unknown> | null
  width: 'shrink' | 'full'
  unsavedChanges: boolean
  headerTitle: string | null
  id: string | null
  /** Closes the current panel, and never the one that has replaced it. */
  close: () => void
}

type ShowSidebar = (
  componentType: string,
  passThruFunc?: SidebarState['passThruFunc'],
  directComponent?: SidebarState['directComponent'],
  width?: SidebarState['width'],
  options?: SidebarState['options'],
  id?: SidebarState['id'],
) => void

/** See `useCloseGuard`. */
type ConfirmDiscard = (next: () => void) => boolean

export interface SidebarActions {
  /** Asks first if this replaces a panel with unsaved changes. */
  showSidebar: ShowSidebar
  /** Hides the sidebar if it already shows the same `id`. */
  toggleSidebar: ShowSidebar
  hideSidebar: () => void
  setHeaderTitle: (headerTitle: string | null) => void
  setWidth: (width: SidebarState['width']) => void
  setComponent: (directComponent: SidebarState['directComponent']) => void
  clearSidebar: () => void
  setUnsavedChanges: (unsavedChanges: boolean) => void
  /** For the sidebar itself, which knows the fields in its panel. */
  setConfirmDiscard: (confirmDiscard: ConfirmDiscard) => void
}

const EMPTY: SidebarState = {
  isVisible: false,
  componentType: null,
  passThruFunc: null,
  directComponent: null,
  options: null,
  width: 'shrink',
  unsavedChanges: false,
  headerTitle: null,
  id: null,
  close: () => undefined,
}

const UNSAVED_QUESTION = 'You have unsaved changes! Are you sure you would like to quit without saving?'

/** Functions in the options don't count, because screens create them anew. */
const isSamePanel = (one: Partial<SidebarState>, other: Partial<SidebarState>) =>
  one.directComponent === other.directComponent &&
  JSON.stringify([one.componentType, one.options]) === JSON.stringify([other.componentType, other.options])

export const SidebarStateContext = createContext<{ sidebarState: SidebarState }>({ sidebarState: EMPTY })
export const SidebarActionsContext = createContext<SidebarActions>(null!)

export function SidebarProvider({ children }: { children: ReactNode }) {
  const { closeAllModals } = useModalActions()
  const [sidebarState, setSidebarState] = useState(EMPTY)
  const ask = useConfirmation()
  const [actions] = useState(() => createSidebarActions(setSidebarState, closeAllModals, ask))
  return (
    <SidebarStateContext value={{ sidebarState }}>
      <SidebarActionsContext value={actions}>{children}</SidebarActionsContext>
    </SidebarStateContext>
  )
}

function createSidebarActions(
  show: (state: SidebarState) => void,
  closeAllModals: () => void,
  ask: (question: string, onConfirm: () => void) => void,
): SidebarActions {
  let state = EMPTY
  let confirmDiscard: ConfirmDiscard = () => false
  const update = (changes: Partial<SidebarState>) => {
    state = { ...state, ...changes }
    show(state)
  }

  const showSidebar: ShowSidebar = (
    componentType,
    passThruFunc = null,
    directComponent = null,
    width = 'shrink',
    options = null,
    id = null,
  ) => {
    const close = () => {
      if (state.close === close) hideSidebar()
    }
    const panel = { componentType, passThruFunc, directComponent, width, options, id, close }
    const open = () => {
      closeAllModals()
      update({ ...panel, isVisible: true })
    }
    const replace = () => {
      // Remove the panel first. Otherwise, the new one could still contain the discarded text.
      update({ ...EMPTY, isVisible: true })
      setTimeout(open)
    }
    // Pressing "Apply" again, for example, leaves the form as it is.
    if (!state.isVisible || isSamePanel(state, panel)) open()
    else if (state.unsavedChanges) ask(UNSAVED_QUESTION, replace)
    else if (!confirmDiscard(replace)) open()
  }
  function hideSidebar() {
    const hide = () => update({ isVisible: false })
    if (state.unsavedChanges) ask(UNSAVED_QUESTION, hide)
    else hide()
  }

  return {
    showSidebar,
    toggleSidebar(...values) {
      const id = values[5] ?? null
      if (state.isVisible && state.id === id) update({ isVisible: false })
      else showSidebar(...values)
    },
    hideSidebar,
    setHeaderTitle: (headerTitle) => update({ headerTitle }),
    setWidth: (width) => update({ width }),
    setComponent: (directComponent) => update({ directComponent }),
    clearSidebar: () => update(EMPTY),
    setUnsavedChanges: (unsavedChanges) => update({ unsavedChanges }),
    setConfirmDiscard(next) {
      confirmDiscard = next
    },
  }
}

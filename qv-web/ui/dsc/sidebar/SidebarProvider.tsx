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

export interface SidebarActions {
  showSidebar: ShowSidebar
  /** Hides the sidebar if it already shows the same `id`. */
  toggleSidebar: ShowSidebar
  hideSidebar: () => void
  setHeaderTitle: (headerTitle: string | null) => void
  setWidth: (width: SidebarState['width']) => void
  setComponent: (directComponent: SidebarState['directComponent']) => void
  clearSidebar: () => void
  setUnsavedChanges: (unsavedChanges: boolean) => void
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
    closeAllModals()
    update({ isVisible: true, componentType, passThruFunc, directComponent, width, options, id, close })
  }
  function hideSidebar() {
    const hide = () => update({ isVisible: false })
    if (state.unsavedChanges) ask('You have unsaved changes! Are you sure you would like to quit without saving?', hide)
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
  }
}

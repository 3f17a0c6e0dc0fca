import { useContext } from 'react'
import { SidebarActionsContext, type SidebarState } from './SidebarProvider'

/** The short way to the right sidebar. */
export function useDrawer() {
  const { showSidebar, toggleSidebar, hideSidebar } = useContext(SidebarActionsContext)
  return {
    openDrawer: (componentType: string, options?: SidebarState['options'], width?: SidebarState['width']) =>
      showSidebar(componentType, null, null, width, options),
    toggleDrawer: (componentType: string, options?: SidebarState['options'], width?: SidebarState['width'], id?: string) =>
      toggleSidebar(componentType, null, null, width, options, id),
    closeDrawer: hideSidebar,
  }
}

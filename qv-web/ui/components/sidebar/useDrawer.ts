import { type ComponentProps, use } from 'react'
import { SidebarActionsContext, type SidebarState } from '../../dsc/sidebar/SidebarProvider'
import type { SIDEBAR_PANELS } from './sidebarPanels'

type Panels = typeof SIDEBAR_PANELS
type Options<Type extends keyof Panels> =
  ComponentProps<Panels[Type]['panel']> extends { options: infer Own } ? Own & { sliderTitle?: string; usePortal?: boolean } : undefined

/** A shorter way to open and close the right sidebar. */
export function useDrawer() {
  const { showSidebar, toggleSidebar, hideSidebar } = use(SidebarActionsContext)
  return {
    openDrawer: <Type extends keyof Panels>(componentType: Type, options?: Options<Type>, width?: SidebarState['width']) =>
      showSidebar(componentType, null, null, width, options),
    toggleDrawer: <Type extends keyof Panels>(componentType: Type, options: Options<Type>, width?: SidebarState['width'], id?: string) =>
      toggleSidebar(componentType, null, null, width, options, id),
    closeDrawer: hideSidebar,
  }
}

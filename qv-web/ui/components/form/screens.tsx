import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'

export const FormGenerator = lazyScreen(() => import('./FormGenerator'))

interface SidebarFormOptions {
  /** Which form: "creategroup", "applyPosting" … */
  form: string
  sliderTitle?: string
  /** What the form begins with. */
  data?: object
}
export const SidebarFormDrawer = notBuiltYet<SidebarPanelProps<SidebarFormOptions>>('Form')

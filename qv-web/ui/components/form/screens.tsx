import { lazyScreen } from '../generic/lazyScreen'
import type { ApplicationOptions } from '../posting/screens'

export const FormGenerator = lazyScreen(() => import('./FormGenerator'))

export interface SidebarFormOptions extends Partial<ApplicationOptions> {
  /** Which form: "creategroup", "applyPosting" … */
  form: string
  sliderTitle?: string
  /** The step of the form to begin with. */
  formId?: string
  /** What the form begins with. */
  data?: object
}
export const SidebarFormDrawer = lazyScreen(() => import('./SidebarFormDrawer'))

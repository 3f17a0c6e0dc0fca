// A form of several steps is a description (`FormGeneratorSchema`) that `FormGenerator` draws: panels with their way on,
// sets of questions, checks, and questions that a chosen option opens. `onSubmit` gets the answers; when it rejects its
// promise, the form stays as it is.
// A way to answer shows `value` and tells `onChange(value)`, or `onPrefill(value)` where nobody has typed it, and says with
// `onLoading` when the way on has to wait. Fields of one line hand their key presses to `onKeyDown`, so that Enter does
// what the main button does.
// In the forms that make a group or go through it again, `findValue(responseStore, 'group')` is that group.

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

// A form with several steps is described by a `FormGeneratorSchema` and rendered by `FormGenerator`. The schema has panels with their
// navigation, question sets, validations and conditional questions. `onSubmit` gets the answers; when its promise rejects, the form stays
// open.
// An input shows `value` and calls `onChange(value)`, or `onPrefill(value)` if the user didn't type it. It calls `onLoading` to disable the
// main button. Single-line fields pass key presses to `onKeyDown`, so that Enter presses the main button.
// In the forms that create or edit a group, `findValue(responseStore, 'group')` returns that group.
// Error messages about a schema begin with "Vornacle", the name of this form engine.

import { lazyScreen } from '../generic/lazyScreen'
import type { ApplicationOptions } from '../posting/screens'

export const FormGenerator = lazyScreen(() => import('./FormGenerator'))

export interface SidebarFormOptions extends Partial<ApplicationOptions> {
  /** The form's name, such as "creategroup" or "applyPosting". */
  form: string
  sliderTitle?: string
  /** The first panel to show. */
  formId?: string
  /** Initial values. */
  data?: object
}
export const SidebarFormDrawer = lazyScreen(() => import('./SidebarFormDrawer'))

import type { KeyboardEvent } from 'react'

/** Answers by question id. A question without an answer has no key, except for a checkbox that was cleared. */
export type Answers = Readonly<Record<string, unknown>>

/** The parts of a form that can be given class names. */
type FormPart =
  | 'form'
  | 'questionPanels'
  | 'questionPanel'
  | 'questionPanelHeaderContainer'
  | 'questionPanelText'
  | 'questionSets'
  | 'buttonBar'
  | 'backButton'
  | 'controlButton'
  | 'disabledButton'
  | 'questionSet'
  | 'questionSetHeaderContainer'
  | 'questionSetHeader'
  | 'questionSetText'
  | 'question'
  | 'label'
  | 'questionText'
  | 'errorMessage'
  | 'questionPostText'
  | 'input'
  | 'select'
  | 'file'
  | 'checkboxInput'
  | 'checkboxLabel'
  | 'checkbox'
  | 'checkboxList'
  | 'checkboxListItem'
  | 'radioList'
  | 'radioListItem'
  | 'radioLabel'
  | 'radio'
export type FormClasses = Partial<Record<FormPart, string>>

/** A form as data, rendered by `FormGenerator`. */
export interface FormGeneratorSchema {
  classes?: FormClasses
  /** All panels. By default, the form starts with the one that has the lowest `index`. */
  formPanels?: FormPanel[]
  /** The content of the panels. */
  questionPanels?: QuestionPanelSpec[]
  questionSets?: QuestionSetSpec[]
}

export interface FormPanel {
  panelId: string
  index: number
  checklistId?: string
}

export interface QuestionPanelSpec {
  panelId: string
  /** The title of the right sidebar while the panel is shown. */
  panelHeader?: string
  panelText?: string
  /** Progress, from 0 to 1. */
  panelStepCount?: number
  /** The checklist step that the main button completes. */
  checklistId?: string
  action?: { default?: PanelActionSpec; conditions?: PanelConditionSpec[] }
  button?: ButtonSpec
  backButton?: ButtonSpec
  questionSets?: { questionSetId: string; index?: number }[]
}

export interface ButtonSpec {
  text?: string
  /** Hides the button. */
  disabled?: boolean
}

export interface PanelActionSpec {
  /** "SUBMIT-GOTO" submits, stores the result for later panels, and shows the target panel. */
  action?: 'GOTO' | 'SUBMIT' | 'SUBMIT-GOTO'
  target?: string
  options?: { setResponseStoreKey?: string }
}

/** An action for certain answers: all `predicates` hold, or the answer to `questionId` equals `value`. */
export interface PanelConditionSpec extends PanelActionSpec {
  predicates?: PredicateSpec[]
  questionId?: string
  value?: unknown
}

export interface PredicateSpec {
  questionId: string
  type?:
    | 'EXISTS'
    | 'DOES_NOT_EXIST'
    | 'EQUALS'
    | 'NOT_EQUALS'
    | 'GREATER_THAN'
    | 'LESS_THAN'
    | 'LESS_THAN_OR_EQUALS'
    | 'GREATER_THAN_OR_EQUALS'
  value?: unknown
}

export interface QuestionSetSpec {
  questionSetId: string
  questionSetHeader?: string | null
  questionSetText?: string | null
  questions: QuestionSpec[]
}

export interface QuestionSpec {
  questionId: string
  /** The label. */
  question?: string
  text?: string
  postText?: string
  /** Validate on every change, or when the input loses focus. */
  validateOn?: 'blur' | 'change'
  validations?: ValidationSpec[]
  input?: QuestionInputSpec
}

export interface QuestionInputSpec {
  /** A key of `inputTypes`. */
  type?: string
  /** The initial answer; for a checkbox, the answer when it is checked. */
  default?: unknown
  placeholder?: string
  required?: boolean
  text?: string
  options?: QuestionOption[]
  /** Extra props for this type of input. */
  props?: Record<string, unknown>
}

export interface QuestionOption {
  value: unknown
  text: string
  /** Shown while the option is selected. */
  conditionalQuestions?: QuestionSpec[]
}

export interface ValidationSpec {
  /** A validator in `extraValidators` or in the "validator" library. */
  type: string
  /** Arguments after the answer. `{questionId}` in a text is replaced by the answer to that question. */
  params?: unknown[]
  message?: string
  customErrorMessage?: string
}

export interface ValidationError {
  type: string
  message: string
}

/** Props of every input, besides the `props` of its question. */
export interface FormInputProps<Value = unknown> {
  name: string
  id: string
  /** Id of the element that labels the input. */
  labelId: string
  /** Id of the error message, if there is one. */
  errorId?: string
  value?: Value
  questionAnswers: Answers
  /** The result of an earlier panel's submit; search it with `findValue`. */
  responseStore?: object
  text?: string
  options?: QuestionOption[]
  placeholder?: string
  required?: boolean
  classes: FormClasses
  onChange(value: Value | undefined): void
  /** Like `onChange`, for a value that wasn't typed or is already saved: it doesn't count as an unsaved change. */
  onPrefill(value: Value | undefined): void
  onBlur(): void
  /** Disables the main button during an upload, even after the input was unmounted. */
  onLoading(isLoading: boolean): void
  /** For single-line fields, so that Enter presses the main button. */
  onKeyDown(event: KeyboardEvent): void
}

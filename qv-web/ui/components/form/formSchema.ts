import type { KeyboardEvent } from 'react'

/** What has been answered, by question id. A question without an answer has no key. */
export type Answers = Readonly<Record<string, unknown>>

/** Style classes that a description may put on the parts of its form. */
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

/** A form as data: `FormGenerator` draws it. */
export interface FormGeneratorSchema {
  classes?: FormClasses
  /** The panels that can be shown, by ascending `index`. */
  formPanels?: FormPanel[]
  /** What each of them holds. */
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
  /** How far the person is, from 0 to 1. */
  panelStepCount?: number
  /** The step that is done when the main button is pressed. */
  checklistId?: string
  action?: { default?: PanelActionSpec; conditions?: PanelConditionSpec[] }
  button?: ButtonSpec
  backButton?: ButtonSpec
  questionSets?: { questionSetId: string; index?: number }[]
}

export interface ButtonSpec {
  text?: string
  /** Hides it. */
  disabled?: boolean
}

export interface PanelActionSpec {
  /** Show a panel; submit; or submit, keep the result for the panels to come, and show one of them. */
  action?: 'GOTO' | 'SUBMIT' | 'SUBMIT-GOTO'
  target?: string
  options?: { setResponseStoreKey?: string }
}

/** An action for certain answers: either all `predicates` hold, or the answer of `questionId` is `value`. */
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
  /** When the answer is checked: as it changes, or when the input is left. */
  validateOn?: 'blur' | 'change'
  validations?: ValidationSpec[]
  input?: QuestionInputSpec
}

export interface QuestionInputSpec {
  /** A key of `inputTypes`. */
  type?: string
  /** The answer until the person gives one; of a check box, the answer when it is ticked. */
  default?: unknown
  placeholder?: string
  required?: boolean
  text?: string
  options?: QuestionOption[]
  /** For this type of input alone. */
  props?: Record<string, unknown>
}

export interface QuestionOption {
  value: unknown
  text: string
  /** Asked while the option is chosen. */
  conditionalQuestions?: QuestionSpec[]
}

export interface ValidationSpec {
  /** A check of `extraValidators`, or of the library "validator". */
  type: string
  /** Handed to the check after the answer; `{questionId}` in a text stands for that answer. */
  params?: unknown[]
  message?: string
  customErrorMessage?: string
}

export interface ValidationError {
  type: string
  message: string
}

/** What every input gets, and the `props` of its question besides. */
export interface FormInputProps<Value = unknown> {
  name: string
  id: string
  /** The element that names the input. */
  labelId: string
  /** The message beside the input, while there is one. */
  errorId?: string
  value?: Value
  questionAnswers: Answers
  /** What an earlier panel's submit gave; `findValue` looks things up in it. */
  responseStore?: object
  text?: string
  options?: QuestionOption[]
  placeholder?: string
  required?: boolean
  classes: FormClasses
  onChange(value: Value | undefined): void
  /** The same for what nobody has typed, or what is saved already: the form may be closed without a question. */
  onPrefill(value: Value | undefined): void
  /** The input was left. */
  onBlur(): void
  /** The way on waits for what is being loaded up, also after the input has gone. */
  onLoading(isLoading: boolean): void
  /** For fields of one line: Enter does what the main button does. */
  onKeyDown(event: KeyboardEvent): void
}

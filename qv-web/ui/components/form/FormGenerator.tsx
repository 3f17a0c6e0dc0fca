import { compact } from 'qv-core/utilities/objects'
import { isEnter } from 'qv-core/utilities/useOutgoingText'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'
import { useConfirmDiscard } from '../../dsc/overlay/useConfirmation'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { getActiveQuestionsFromQuestionSets, isPanelReady } from './answers'
import { addErrorMessage, addErrorMessages, errorMessages } from './errorMessages'
import './FormGenerator.css'
import { FormContextProvider, type FormContextValue } from './FormContext'
import type { Answers, FormGeneratorSchema, FormPanel, PanelActionSpec, QuestionSpec } from './formSchema'
import { addInputType, addInputTypes, inputTypes } from './inputTypes'
import { postForm } from './postForm'
import { QuestionPanel } from './QuestionPanel'
import { useAnswers } from './useAnswers'
import { useFormPanels } from './useFormPanels'
import { useMainAction } from './useMainAction'
import { useValidation } from './useValidation'
import * as validation from './validation'

export interface FormGeneratorProps extends Pick<FormContextValue, 'renderError' | 'renderRequiredAsterisk'> {
  schema: FormGeneratorSchema
  /** The first panel. By default the one with the lowest index. */
  panelId?: string
  questionAnswers?: Answers
  responseStore?: object
  /** Passes the answers to `onSubmit` instead of letting the browser post the form. */
  disableSubmit?: boolean
  method?: string
  encType?: string
  action?: string
  updateChecklist?(checklistId: string, state: 'complete', value: true): void
  /** When the promise rejects, the form stays open with all answers. */
  onSubmit?(
    answers: Answers,
    target: string | undefined,
    responseStore: object | undefined,
    switchPanel: (panelId: string) => void,
  ): unknown
  onUpdate?(answers: Answers): void
  onSwitchPanel?(panel: FormPanel): void
  onRender?(): void
}

function Form(props: FormGeneratorProps) {
  const { schema, disableSubmit = false, method = 'POST', encType = 'application/x-www-form-urlencoded', action = '' } = props
  const { renderError, renderRequiredAsterisk, updateChecklist, onSubmit, onRender } = props
  const { classes = {} } = schema
  const askToDiscard = useConfirmDiscard()
  const form = useRef<HTMLFormElement>(null)
  const [responseStore, setResponseStore] = useState(props.responseStore)
  const [loadingQuestions, setLoadingQuestions] = useState<string[]>([])
  const { panel, hasPrevious, handleSwitchPanel, handleBackButtonClick } = useFormPanels(props)
  const { answers, getAnswers, handleAnswerChange } = useAnswers(props.questionAnswers, props.onUpdate)
  const { errors, handleAnswerValidate, clearErrors } = useValidation(getAnswers)
  const [isUnsent, setIsUnsent] = useState(false)
  useConfirmBeforeClosing(isUnsent)

  const questionSets = compact(
    (panel.questionSets ?? []).map((entry) => schema.questionSets?.find(({ questionSetId }) => questionSetId === entry.questionSetId)),
  )
  const { submitLoading, handleMainButtonClick } = useMainAction({
    panel,
    questions: getActiveQuestionsFromQuestionSets(questionSets, answers),
    getAnswers,
    handleAnswerValidate,
    submit: handleSubmit,
    switchPanel: handleSwitchPanel,
    updateChecklist,
  })
  const isReady = !submitLoading && !loadingQuestions.length && isPanelReady(questionSets, answers, errors)

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once on mount
  useEffect(() => onRender?.(), [])

  async function handleSubmit({ action: actionType, target, options }: PanelActionSpec) {
    if (!disableSubmit) return postForm(form.current!, target)
    const result = await onSubmit?.(getAnswers(), target, responseStore, handleSwitchPanel)
    setIsUnsent(false)
    if (actionType !== 'SUBMIT-GOTO' || !result) return
    if (!options?.setResponseStoreKey) throw new Error('Error: options.setResponseStoreKey required for actionType SUBMIT_GOTO')
    setResponseStore({ [options.setResponseStoreKey]: result })
  }

  function onAnswerPrefill(question: QuestionSpec, value: unknown) {
    handleAnswerChange(question.questionId, value)
    clearErrors(question.questionId)
    if (question.validateOn === 'change') handleAnswerValidate(question)
  }

  function onAnswerChange(question: QuestionSpec, value: unknown) {
    // Spaces alone aren't an answer.
    if (value !== '' && typeof value === 'string' && !value.trim()) return
    setIsUnsent(true)
    onAnswerPrefill(question, value)
  }

  function handleQuestionBlur(question: QuestionSpec) {
    if (question.validateOn !== 'change') handleAnswerValidate(question)
  }

  /** Going back would cancel a running upload, or lose an answer that is still being saved. */
  function goBack() {
    if (loadingQuestions.length === 0) return handleBackButtonClick()
    askToDiscard(handleBackButtonClick)
  }

  const onLoading = (questionId: string, isLoading: boolean) =>
    setLoadingQuestions((others) => [...others.filter((other) => other !== questionId), ...(isLoading ? [questionId] : [])])

  function onKeyDown(event: KeyboardEvent) {
    // Ignore an Enter that only confirms an IME composition.
    if (!isEnter(event)) return
    event.preventDefault()
    if (isReady) handleMainButtonClick()
  }

  return (
    <FormContextProvider
      value={{
        classes,
        questionAnswers: answers,
        responseStore,
        validationErrors: errors,
        renderError,
        renderRequiredAsterisk,
        onAnswerChange,
        onAnswerPrefill,
        handleQuestionBlur,
        onLoading,
        onKeyDown,
      }}
    >
      <form ref={form} className={classes.form} {...{ method, encType, action }} noValidate onSubmit={(event) => event.preventDefault()}>
        <div className={classes.questionPanels}>
          <QuestionPanel
            {...panel}
            questionSets={questionSets}
            isReady={isReady}
            submitLoading={submitLoading}
            hasPrevious={hasPrevious}
            onMainButtonClick={handleMainButtonClick}
            onPanelBack={goBack}
          />
        </div>
      </form>
    </FormContextProvider>
  )
}

/** A form with several panels, rendered from its schema. An error in the schema breaks only the form, not the page. */
const FormInBoundary = (props: FormGeneratorProps) => (
  <ErrorBoundary>
    <Form {...props} />
  </ErrorBoundary>
)

const FormGenerator = Object.assign(FormInBoundary, {
  inputTypes,
  errorMessages,
  validation,
  addInputType,
  addInputTypes,
  addErrorMessage,
  addErrorMessages,
  addValidationMethod: validation.addValidationMethod,
  addValidationMethods: validation.addValidationMethods,
})

export default FormGenerator

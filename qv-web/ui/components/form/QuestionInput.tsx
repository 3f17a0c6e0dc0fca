import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { useFormContext } from './FormContext'
import type { FormInputProps, QuestionSpec } from './formSchema'
import { getInputType } from './inputTypes'
import { errorIdOf } from './QuestionErrors'

/** The input for the question's type. When its code fails to load, the rest of the form still works and the user can retry. */
export function QuestionInput(question: QuestionSpec) {
  const { t } = useTranslation()
  const [attempt, setAttempt] = useState(0)
  const { classes, questionAnswers, responseStore, validationErrors, ...form } = useFormContext()
  const { questionId, input = {} } = question
  const { type = 'textInput', text, options, placeholder, required, props } = input
  const Input = getInputType(type)

  const inputProps: FormInputProps = {
    name: questionId,
    id: questionId,
    labelId: `${questionId}-label`,
    errorId: validationErrors[questionId]?.length ? errorIdOf(questionId) : undefined,
    // A checkbox's value is the answer that it gives when it is checked.
    value: type === 'checkboxInput' ? input.default : questionAnswers[questionId],
    questionAnswers,
    responseStore,
    text,
    options,
    placeholder,
    required,
    classes,
    onChange: (value) => form.onAnswerChange(question, value),
    onPrefill: (value) => form.onAnswerPrefill(question, value),
    onBlur: () => form.handleQuestionBlur(question),
    onLoading: (isLoading) => form.onLoading(questionId, isLoading),
    onKeyDown: form.onKeyDown,
    ...props,
  }
  const failure = (
    <p className="form-question-error">
      {t('common:imports.qvWeb.ui.components.form.QuestionInput.not_loaded', 'This question could not be loaded.')}{' '}
      <Button variant="quiet" size="small" onClick={() => setAttempt(attempt + 1)}>
        {t('common:imports.qvWeb.ui.components.form.QuestionInput.try_again', 'Try again')}
      </Button>
    </p>
  )
  return (
    <ErrorBoundary key={attempt} fallback={failure}>
      <Input {...(inputProps as FormInputProps<never>)} />
    </ErrorBoundary>
  )
}

import { Fragment } from 'react'
import { useFormContext } from './FormContext'

export const errorIdOf = (questionId: string) => `${questionId}-error`

export function QuestionErrors({ questionId }: { questionId: string }) {
  const { classes, validationErrors, renderError } = useFormContext()
  return (
    <div id={errorIdOf(questionId)} role="alert">
      {validationErrors[questionId]?.map((error) => (
        <Fragment key={error.type}>
          {renderError ? (
            renderError(error, questionId)
          ) : (
            <p className={`form-question-error ${classes.errorMessage ?? ''}`}>{error.message}</p>
          )}
        </Fragment>
      ))}
    </div>
  )
}

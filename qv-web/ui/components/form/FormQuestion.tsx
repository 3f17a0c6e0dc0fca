import { useEffect } from 'react'
import { isAnswered, isChosen } from './answers'
import { useFormContext } from './FormContext'
import type { QuestionSpec } from './formSchema'
import { QuestionErrors } from './QuestionErrors'
import { QuestionInput } from './QuestionInput'

/** A question, followed by the conditional questions of its selected options. */
export function FormQuestion(spec: QuestionSpec) {
  const { questionId, question, text, postText, input = {} } = spec
  const { classes, questionAnswers, renderRequiredAsterisk, onAnswerPrefill } = useFormContext()
  const answer = questionAnswers[questionId]

  // biome-ignore lint/correctness/useExhaustiveDependencies: the default is set on mount only, not again when the answer is cleared
  useEffect(() => {
    const isDefaultAnswer = input.default !== undefined && input.type !== 'checkboxInput'
    if (isDefaultAnswer && !isAnswered(questionAnswers, questionId)) onAnswerPrefill(spec, input.default)
  }, [])

  const followUpQuestions = (input.options ?? [])
    .filter((option) => isChosen(option, answer))
    .flatMap(({ conditionalQuestions = [] }) => conditionalQuestions)

  return (
    <div className={`form-question ${classes.question ?? ''}`}>
      {question && (
        <label className={`form-question-label ${classes.label ?? ''}`} id={`${questionId}-label`} htmlFor={questionId}>
          {question}
          {input.required && renderRequiredAsterisk?.()}
        </label>
      )}
      {text && <p className={`form-question-text ${classes.questionText ?? ''}`}>{text}</p>}
      <QuestionErrors questionId={questionId} />
      <QuestionInput {...spec} />
      {postText && <p className={`form-question-text ${classes.questionPostText ?? ''}`}>{postText}</p>}
      {followUpQuestions.map((followUp) => (
        <FormQuestion key={followUp.questionId} {...followUp} />
      ))}
    </div>
  )
}

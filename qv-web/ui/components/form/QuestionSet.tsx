import { useFormContext } from './FormContext'
import { FormQuestion } from './FormQuestion'
import type { QuestionSetSpec } from './formSchema'

export function QuestionSet({ questionSetHeader, questionSetText, questions }: QuestionSetSpec) {
  const { classes } = useFormContext()
  const hasHeader = questionSetHeader !== undefined || questionSetText !== undefined
  return (
    <div className={`form-question-set ${classes.questionSet ?? ''}`}>
      {hasHeader && (
        <div className={classes.questionSetHeaderContainer}>
          {questionSetHeader && <h4 className={classes.questionSetHeader}>{questionSetHeader}</h4>}
          {questionSetText && <p className={classes.questionSetText}>{questionSetText}</p>}
        </div>
      )}
      {questions.map((question) => (
        <FormQuestion key={question.questionId} {...question} />
      ))}
    </div>
  )
}

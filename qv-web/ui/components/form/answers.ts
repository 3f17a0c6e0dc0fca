import type { Answers, QuestionOption, QuestionSetSpec, QuestionSpec, ValidationError, ValidationSpec } from './formSchema'

export const isAnswered = (answers: Answers, questionId: string) => Object.hasOwn(answers, questionId)

/** Removes the key of a cleared answer. A cleared checkbox is `undefined` and keeps its key. */
export function withAnswer(answers: Answers, questionId: string, value: unknown): Answers {
  if (value !== '' && value !== null) return { ...answers, [questionId]: value }
  const { [questionId]: _emptied, ...others } = answers
  return others
}

/** Compared as text, because a select returns only strings. */
export const isSameChoice = (one: unknown, other: unknown) => String(one) === String(other)

export const isChosen = ({ value }: QuestionOption, answer: unknown) =>
  Array.isArray(answer) ? answer.includes(value) : answer !== undefined && isSameChoice(answer, value)

interface ActiveQuestion {
  questionId: string
  validations?: ValidationSpec[]
}

/** The questions that are shown, including the conditional questions of selected options. */
export const getActiveQuestions = (questions: readonly QuestionSpec[], answers: Answers): ActiveQuestion[] =>
  questions.flatMap(({ questionId, validations, input }) => [
    { questionId, validations },
    ...(input?.options ?? [])
      .filter((option) => isChosen(option, answers[questionId]))
      .flatMap(({ conditionalQuestions = [] }) => getActiveQuestions(conditionalQuestions, answers)),
  ])

export const getActiveQuestionsFromQuestionSets = (questionSets: readonly QuestionSetSpec[], answers: Answers) =>
  questionSets.flatMap(({ questions }) => getActiveQuestions(questions, answers))

/** Whether the panel's main button is enabled. Errors on other panels don't matter. */
export const isPanelReady = (
  questionSets: readonly QuestionSetSpec[],
  answers: Answers,
  errors: Readonly<Record<string, ValidationError[]>>,
) =>
  questionSets.every(({ questions }) => questions.every(({ questionId, input }) => !input?.required || isAnswered(answers, questionId))) &&
  getActiveQuestionsFromQuestionSets(questionSets, answers).every(({ questionId }) => !errors[questionId]?.length)

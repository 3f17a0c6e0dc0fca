import { useRef, useState } from 'react'
import { withAnswer } from './answers'
import type { Answers } from './formSchema'

/** The answers of a form. `getAnswers` knows the latest also in what began before they were given. */
export function useAnswers(given: Answers = {}, onUpdate?: (answers: Answers) => void) {
  const [answers, setAnswers] = useState(() => Object.entries(given).reduce<Answers>((all, entry) => withAnswer(all, ...entry), {}))
  const latest = useRef(answers)
  return {
    answers,
    getAnswers: () => latest.current,
    handleAnswerChange(questionId: string, value: unknown) {
      latest.current = withAnswer(latest.current, questionId, value)
      setAnswers(latest.current)
      onUpdate?.(latest.current)
    },
  }
}

import { useRef, useState } from 'react'
import { withAnswer } from './answers'
import type { Answers } from './formSchema'

/** The form's answers. `getAnswers` returns the latest ones, even in a callback that started before the last change. */
export function useAnswers(initialAnswers: Answers = {}, onUpdate?: (answers: Answers) => void) {
  const [answers, setAnswers] = useState(() =>
    Object.entries(initialAnswers).reduce<Answers>((all, entry) => withAnswer(all, ...entry), {}),
  )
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

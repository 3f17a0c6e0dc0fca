// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { QuestionPager } from './QuestionPager'
import type { StoredAnswer, SurveyQuestion } from './questions'

test('an open survey keeps an answer that was sent from another device', () => {
  const onSubmit = vi.fn()
  const pager = (...answers: StoredAnswer[]) => (
    <QuestionPager
      questions={[{ _id: 'knot', type: 'Text' } as SurveyQuestion]}
      answers={answers}
      draft={{ key: '', read: () => ({}), write: vi.fn(), clear: vi.fn() }}
      close={vi.fn()}
      onSubmit={onSubmit}
      kind="survey-card-questions"
      lastText="Submit"
    />
  )
  const { rerender } = render(pager())
  rerender(pager({ questionId: 'knot', answer: 'A bowline' } as StoredAnswer))
  fireEvent.click(screen.getByText('Submit'))
  expect(onSubmit.mock.lastCall![0]).toEqual([{ questionId: 'knot', answer: 'A bowline' }])
})

// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useEffect, useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { SurveyQuestionImageOrText } from './imageInputs'
import { type ImageOrTextAnswer, NOTHING_CHOSEN, type SurveyQuestion, toSentAnswer } from './questions'

vi.mock('./usePhotoPermission', () => ({ usePhotoPermission: () => () => undefined }))

function Question({ draft = NOTHING_CHOSEN, onChange }: { draft?: ImageOrTextAnswer; onChange?(draft: ImageOrTextAnswer): void }) {
  const [state, setState] = useState(draft)
  useEffect(() => onChange?.(state), [state, onChange])
  return (
    <SurveyQuestionImageOrText
      question={{ __typename: 'SurveyQuestion', prompt: 'What flies past?' } as SurveyQuestion}
      state={state}
      setState={setState}
    />
  )
}

afterEach(cleanup)

test('when the user chooses how to answer a survey question, the focus moves to the new input', () => {
  render(<Question />)
  const focused = () => document.activeElement
  fireEvent.click(screen.getByText('In words'))
  expect(focused()).toBe(screen.getByRole('textbox'))
  fireEvent.click(screen.getByText('Answer another way'))
  expect(focused()).toBe(screen.getByText('A picture'))
})

test('a written answer survives "Answer another way" and a reload, but only the chosen answer is sent', () => {
  let draft = NOTHING_CHOSEN
  const store = (changed: ImageOrTextAnswer) => {
    draft = changed
  }
  const { unmount } = render(<Question onChange={store} />)
  fireEvent.click(screen.getByText('In words'))
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'A heron' } })
  fireEvent.click(screen.getByText('Answer another way'))
  unmount()
  expect(toSentAnswer(draft)).toEqual(NOTHING_CHOSEN)
  render(<Question draft={draft} />)
  fireEvent.click(screen.getByText('In words'))
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('A heron')
})

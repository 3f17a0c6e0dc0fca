// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { SurveyQuestionImageOrText } from './imageInputs'
import { type ImageOrTextAnswer, NOTHING_CHOSEN, type SurveyQuestion } from './questions'

vi.mock('./usePhotoPermission', () => ({ usePhotoPermission: () => () => undefined }))

function Question() {
  const [state, setState] = useState<ImageOrTextAnswer>(NOTHING_CHOSEN)
  return (
    <SurveyQuestionImageOrText
      question={{ __typename: 'SurveyQuestion', prompt: 'What flies past?' } as SurveyQuestion}
      state={state}
      setState={setState}
    />
  )
}

test('choosing how to answer moves the focus to the new input', () => {
  render(<Question />)
  const focused = () => document.activeElement
  fireEvent.click(screen.getByText('In words'))
  expect(focused()).toBe(screen.getByRole('textbox'))
  fireEvent.click(screen.getByText('Answer another way'))
  expect(focused()).toBe(screen.getByText('A picture'))
})

// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Question } from './answers'
import { CustomStep } from './CustomStep'

vi.mock('./ProfileQuestion', () => ({ ProfileQuestion: ({ question }: { question: Question }) => <p role="note">{question.prompt}</p> }))

it('the location can be shared with each group that asks for it', () => {
  const questions = ['town', 'valley'].map((id) => ({ id, prompt: `Where in the ${id}?`, type: 'profile_location' as const }))
  render(<CustomStep state={{}} signupChunk={questions} handleCustomChange={vi.fn()} showPersonalInformation />)
  expect(screen.getAllByRole('note').map(({ textContent }) => textContent)).toEqual(['Where in the town?', 'Where in the valley?'])
})

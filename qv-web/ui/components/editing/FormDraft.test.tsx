// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { removeSessionToken, setSessionToken } from 'qv-core/client/sessionToken'
import { clearUserSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { beforeEach, expect, test, vi } from 'vitest'
import { FormDraft, useDraftState } from './FormDraft'

vi.mock('qv-core/client/currentUser', () => ({ useCurrentUser: () => ({ currentUser: { _id: 'ada' } }) }))

function Title({ stored }: { stored: string }) {
  const [title, setTitle, before] = useDraftState('title', stored)
  if (title === 'crash') throw new Error('The title could not be rendered.')
  return <input aria-label={`was ${before}`} value={title} onChange={({ target }) => setTitle(target.value)} />
}
const open = (stored: string) => {
  cleanup()
  render(
    <FormDraft type="edit" draftKey="mill">
      <Title stored={stored} />
    </FormDraft>,
  )
  const field = screen.getByRole<HTMLInputElement>('textbox')
  return {
    field,
    shown: [field.getAttribute('aria-label'), field.value],
    type: (value: string) => fireEvent.change(field, { target: { value } }),
  }
}

beforeEach(() => {
  sessionStorage.clear()
  setSessionToken('ada-token')
})

test('a draft and the value it was based on are restored after the session has expired, but not after the user has left the form', () => {
  open('Mill').type('Old mill')
  removeSessionToken()
  // Another user has renamed the record in the meantime.
  const restored = open('Water mill')
  expect(restored.shown).toEqual(['was Mill', 'Old mill'])
  setSessionToken('ada-token')
  expect(open('Water mill').shown).toEqual(['was Water mill', 'Water mill'])
})

test('an error that closes the form leaves its draft for the reload', () => {
  const form = open('Mill')
  form.type('Old mill')
  form.type('crash')
  screen.getByText('Reload the page')
  dispatchEvent(new Event('pagehide'))
  expect(JSON.stringify({ ...sessionStorage })).toContain('Old mill')
})

test('no draft is stored when all changes were reverted', () => {
  const form = open('Mill')
  form.type('Old mill')
  form.type('Mill')
  expect(sessionStorage).toHaveLength(0)
})

test('logging out deletes all drafts, including one that is about to be stored', () => {
  open('Mill').type('Old mill')
  removeSessionToken()
  clearUserSessionStorage()
  cleanup()
  expect(sessionStorage).toHaveLength(0)
})

test('a draft stored by an earlier release is restored', () => {
  const stored = { type: 'edit', parts: { title: { first: 'Mill', state: 'Old mill' } } }
  sessionStorage.setItem('unsent ada form mill', JSON.stringify(stored))
  expect(open('Water mill').shown).toEqual(['was Mill', 'Old mill'])
})

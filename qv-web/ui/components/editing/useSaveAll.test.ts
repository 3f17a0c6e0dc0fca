// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useSaveAll } from './useSaveAll'

it('changes made while a form is being saved are sent afterwards, compared with the version that was just saved', async () => {
  const save = vi.fn<(form: object, before: object) => Promise<void>>()
  const initial = { name: 'Ada', bio: '' }
  const { result, rerender } = renderHook((form) => useSaveAll(initial, form, save), { initialProps: { name: 'Ada', bio: 'Boats' } })
  const saving = result.current()
  rerender({ name: 'Ada', bio: 'Boats and bread' })
  await saving
  expect(save.mock.calls).toEqual([
    [{ name: 'Ada', bio: 'Boats' }, initial],
    [
      { name: 'Ada', bio: 'Boats and bread' },
      { name: 'Ada', bio: 'Boats' },
    ],
  ])
})

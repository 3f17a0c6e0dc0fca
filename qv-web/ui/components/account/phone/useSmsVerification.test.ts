// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import type { FormEvent } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { useSmsVerification } from './useSmsVerification'

beforeEach(() => sessionStorage.clear())

test.each([
  ['stays when the user cancels the identity check', '', 1],
  ['is cleared when the server asks for another one', 'Please ask for a new code.', 2],
])('the typed code %s', async (_, problem, codesSent) => {
  const props = { phone: '+14155550123', setPhone: () => undefined, sendCode: async () => undefined, checkCode: async () => problem }
  const { result } = renderHook(() => useSmsVerification(props))
  const submit = () => act(async () => result.current.submit({ preventDefault: () => undefined } as FormEvent))
  await submit()
  await submit()
  expect(result.current).toMatchObject({ step: 'code', error: problem, codesSent })
})

// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useOutgoingText } from './useOutgoingText'

function write(options?: { canBeEmpty?: boolean }) {
  const sent: string[] = []
  let answer = { resolve: () => {}, reject: (_error: Error) => {} }
  const send = (text: string) => {
    sent.push(text)
    return new Promise<void>((resolve, reject) => {
      answer = { resolve, reject }
    })
  }
  const { result } = renderHook(() => useOutgoingText(send, '', options))
  return {
    sent,
    field: () => [result.current.text, result.current.field.defaultValue, result.current.error?.message ?? ''],
    type: (text: string) => act(() => result.current.field.onChange(() => text)),
    submit: () => act(() => void result.current.submit()),
    succeed: () => act(async () => answer.resolve()),
    fail: () => act(async () => answer.reject(new Error('No connection'))),
  }
}

it('clears what is sent, once, and one after the other', async () => {
  const { sent, field, type, submit, succeed } = write()
  submit()
  type('one')
  submit()
  expect(field()).toEqual(['', '', ''])
  type('two')
  submit()
  expect(sent).toEqual(['one'])
  await succeed()
  submit()
  expect(sent).toEqual(['one', 'two'])
})

it('gives back what was not sent and keeps what was typed since', async () => {
  const { field, type, submit, fail } = write()
  type('one')
  submit()
  await fail()
  expect(field()).toEqual(['one', 'one', 'No connection'])
  submit()
  type('two')
  await fail()
  expect(field()).toEqual(['one\n\ntwo', 'one\n\ntwo', 'No connection'])
})

it('sends nothing but an attachment when there is one', () => {
  const { sent, submit } = write({ canBeEmpty: true })
  submit()
  expect(sent).toEqual([''])
})

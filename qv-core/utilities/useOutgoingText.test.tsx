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
    waiting: () => result.current.waiting,
    type: (text: string) => act(() => result.current.field.onChange(() => text)),
    submit: () => act(() => void result.current.submit()),
    succeed: () => act(async () => answer.resolve()),
    fail: () => act(async () => answer.reject(new Error('No connection'))),
  }
}

it('clears what is sent, once, and each waits in line', async () => {
  const { sent, field, type, submit, succeed, waiting } = write()
  submit()
  type('one')
  submit()
  expect(field()).toEqual(['', '', ''])
  for (const text of ['two', 'three']) {
    type(text)
    submit()
  }
  expect([sent, waiting()]).toEqual([['one'], ['one', 'two', 'three']])
  await succeed()
  expect([sent, waiting()]).toEqual([
    ['one', 'two'],
    ['two', 'three'],
  ])
  await succeed()
  await succeed()
  expect([sent, waiting()]).toEqual([['one', 'two', 'three'], []])
})

it('gives back what was not sent and keeps what was typed since', async () => {
  const { field, type, submit, fail } = write()
  type('one')
  submit()
  await fail()
  expect(field()).toEqual(['one', 'one', 'No connection'])
  submit()
  type('two')
  submit()
  type('three')
  await fail()
  expect(field()).toEqual(['one\n\ntwo\n\nthree', 'one\n\ntwo\n\nthree', 'No connection'])
})

it('sends nothing but an attachment when there is one', () => {
  const { sent, submit } = write({ canBeEmpty: true })
  submit()
  expect(sent).toEqual([''])
})

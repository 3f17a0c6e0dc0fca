// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { clearDrafts, type Draft, getOutgoingDraft } from './outgoingDraft'
import { useOutgoingText } from './useOutgoingText'

beforeEach(clearDrafts)

function write(options?: { canBeEmpty?: boolean }) {
  const sent: string[] = []
  const reportFailure = vi.fn()
  let response = { resolve: () => {}, reject: (_error: Error) => {} }
  const send = ({ message }: Draft) => {
    sent.push(message)
    return new Promise<void>((resolve, reject) => {
      response = { resolve, reject }
    })
  }
  const visit = () => renderHook(() => useOutgoingText(getOutgoingDraft('anna', 'here'), send, { reportFailure, ...options }))
  let { result, unmount } = visit()
  return {
    sent,
    reportFailure,
    field: () => [result.current.text, result.current.field.defaultValue, result.current.error?.message ?? ''],
    waiting: () => result.current.waiting,
    type: (text: string) => act(() => result.current.field.onChange(() => text)),
    submit: () => act(() => result.current.submit()),
    succeed: () => act(async () => response.resolve()),
    fail: () => act(async () => response.reject(new Error('No connection'))),
    leave: () => unmount(),
    comeBack() {
      ;({ result, unmount } = visit())
    },
  }
}

/** The draft that a newly loaded page finds. */
async function reload() {
  vi.resetModules()
  const { getOutgoingDraft } = await import('./outgoingDraft')
  return getOutgoingDraft('anna', 'here').getState().draft
}

it('submitting a message clears the field, and several messages are sent one by one', async () => {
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

it("a message that can't be sent returns to the field, together with what was typed since", async () => {
  const { sent, field, type, submit, fail, reportFailure } = write()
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
  expect(sent).toEqual(['one', 'one'])
  expect(reportFailure).not.toHaveBeenCalled()
})

it('if a message fails after the user has left the page, they are told, and find it in the field when they come back', async () => {
  const { field, type, submit, fail, leave, comeBack, waiting, reportFailure } = write()
  type('one')
  submit()
  leave()
  comeBack()
  expect([field(), waiting()]).toEqual([['', '', ''], ['one']])
  type('two')
  leave()
  await fail()
  expect(reportFailure).toHaveBeenCalledOnce()
  comeBack()
  expect(field()).toEqual(['one\n\ntwo', 'one\n\ntwo', 'No connection'])
})

it("a message that arrived doesn't return to the field if only its response was lost", async () => {
  const { sent, field, type, submit, fail, waiting } = write()
  for (const text of ['one', 'two']) {
    type(text)
    submit()
  }
  act(() => getOutgoingDraft('anna', 'here').markArrived('one'))
  expect(waiting()).toEqual(['two'])
  await fail()
  expect([sent, waiting(), field()]).toEqual([['one', 'two'], ['two'], ['', '', '']])
})

it('unsent messages survive a reload of the page, until the user logs out', async () => {
  const { type, submit, fail, succeed } = write()
  type('one')
  submit()
  type('two')
  expect(await reload()).toEqual({ message: 'one\n\ntwo' })
  await succeed()
  expect(await reload()).toEqual({ message: 'two' })
  submit()
  clearDrafts()
  await fail()
  expect([await reload(), sessionStorage.length]).toEqual([{ message: '' }, 0])
})

it.each([
  ['Half a sentence', { message: 'Half a sentence' }],
  ['{"message":"Half","hasFailed":true}', { message: 'Half', hasFailed: true }],
])('a draft that an earlier release stored as %s is restored', async (stored, draft) => {
  sessionStorage.setItem('unsent anna here', stored)
  expect(await reload()).toEqual(draft)
})

it('an attachment can be sent without text', () => {
  const { sent, submit } = write({ canBeEmpty: true })
  submit()
  expect(sent).toEqual([''])
})

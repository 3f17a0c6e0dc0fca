// @vitest-environment happy-dom
import { act, fireEvent, render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { MarkdownEditor } from './MarkdownEditor'

test.each([
  { readOnlyWriteCheckboxes: true, reported: ['- [x] one'] },
  { readOnlyWriteCheckboxes: false, reported: [] },
])('with readOnlyWriteCheckboxes: $readOnlyWriteCheckboxes, ticking a box in a read-only text gives onChange $reported', (options) => {
  const reported: string[] = []
  const { container } = render(
    <MarkdownEditor {...options} readOnly defaultValue="- [ ] one" onChange={(getMarkdown) => reported.push(getMarkdown().trim())} />,
  )
  act(() => container.querySelector('input')!.click())
  expect(reported).toEqual(options.reported)
})

test.each([
  { isMessage: true, markdown: 'one \\n two' },
  { isMessage: false, markdown: 'one\n\ntwo' },
])('with isMessage: $isMessage, "one", Shift+Enter and "two" become $markdown', ({ isMessage, markdown }) => {
  let written = ''
  const keepText = (getMarkdown: () => string) => {
    written = getMarkdown().trim()
  }
  const { container } = render(<MarkdownEditor isMessage={isMessage} autoFocus defaultValue="one" onChange={keepText} />)
  const field = container.querySelector('.ProseMirror')!
  act(() => void fireEvent.keyDown(field, { key: 'Enter', shiftKey: true }))
  act(() => void fireEvent.paste(field, { clipboardData: { getData: () => 'two' } }))
  expect(written).toBe(markdown)
})

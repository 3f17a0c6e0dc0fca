// @vitest-environment happy-dom
import { act, render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { MarkdownEditor } from './MarkdownEditor'

test.each([
  { readOnlyWriteCheckboxes: true, told: ['- [x] one'] },
  { readOnlyWriteCheckboxes: false, told: [] },
])('reports checkboxes ticked in a read-only text only if enabled: $readOnlyWriteCheckboxes', (options) => {
  const told: string[] = []
  const { container } = render(
    <MarkdownEditor {...options} readOnly defaultValue="- [ ] one" onChange={(getMarkdown) => told.push(getMarkdown().trim())} />,
  )
  act(() => container.querySelector('input')!.click())
  expect(told).toEqual(options.told)
})

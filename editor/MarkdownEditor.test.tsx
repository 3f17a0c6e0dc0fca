// @vitest-environment happy-dom
import { act, render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { MarkdownEditor } from './MarkdownEditor'

test.each([
  { readOnlyWriteCheckboxes: true, told: ['- [x] one'] },
  { readOnlyWriteCheckboxes: false, told: [] },
])('a host hears of the boxes that readers tick only if it wants to: $readOnlyWriteCheckboxes', (options) => {
  const told: string[] = []
  const { container } = render(
    <MarkdownEditor {...options} readOnly defaultValue="- [ ] one" onChange={(getMarkdown) => told.push(getMarkdown().trim())} />,
  )
  act(() => container.querySelector('input')!.click())
  expect(told).toEqual(options.told)
})

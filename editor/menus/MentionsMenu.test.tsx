// @vitest-environment happy-dom
import { fireEvent, render } from '@testing-library/react'
import type { EditorView } from 'prosemirror-view'
import type { ComponentProps } from 'react'
import { expect, test, vi } from 'vitest'
import { MentionsMenu } from './MentionsMenu'

vi.mock('./positionMentions', () => ({ positionMentions: () => {} }))

test.each([
  ['mentions the first person that the search finds', { found: ['Tom', 'Tomás'], mentioned: ['Tom'], newLines: 0 }],
  ['starts a new line if the search finds nobody', { found: [], mentioned: [], newLines: 1 }],
])('pressing Enter during the search for a mention %s', (_title, { found, mentioned, newLines }) => {
  const dom = document.createElement('div')
  const mention = vi.fn()
  const newLine = vi.fn()
  const props: ComponentProps<typeof MentionsMenu> = {
    isActive: true,
    isOpen: { current: false },
    commands: { mention },
    view: { dom } as unknown as EditorView,
    search: 'tom',
    onClose: () => {},
    style: {},
  }
  dom.addEventListener('keydown', () => props.isOpen.current || newLine())
  const { rerender } = render(<MentionsMenu {...props} isSearching />)
  fireEvent.keyDown(dom, { key: 'Enter' })
  expect(newLine).not.toHaveBeenCalled()
  rerender(<MentionsMenu {...props} participants={found.map((display) => ({ id: display, key: display, display }))} />)
  expect(mention.mock.calls.map(([{ display }]) => display)).toEqual(mentioned)
  expect(newLine).toHaveBeenCalledTimes(newLines)
})

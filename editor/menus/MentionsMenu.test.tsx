// @vitest-environment happy-dom
import { fireEvent, render } from '@testing-library/react'
import type { EditorView } from 'prosemirror-view'
import type { ComponentProps } from 'react'
import { expect, test, vi } from 'vitest'
import { MentionsMenu } from './MentionsMenu'

vi.mock('./positionMentions', () => ({ positionMentions: () => {} }))

test.each([
  { found: ['Tom', 'Tomás'], chosen: ['Tom'], lines: 0 },
  { found: [], chosen: [], lines: 1 },
])(
  'Enter waits for the search for people; when it has found $found, $chosen is mentioned and $lines new lines are added',
  ({ found, chosen, lines }) => {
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
    expect(mention.mock.calls.map(([{ display }]) => display)).toEqual(chosen)
    expect(newLine).toHaveBeenCalledTimes(lines)
  },
)

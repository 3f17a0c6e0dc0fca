import type { MarkSpec } from 'prosemirror-model'
import { Plugin, Selection, TextSelection } from 'prosemirror-state'
import type { EditorView } from 'prosemirror-view'
import { Mark } from '../Extension'
import { markExtent } from '../queries'
import type { MarkWriter } from '../serializing/MarkdownSerializer'

/** Text of a template that has to be filled in. Outside of templates it can only be replaced as a whole. */
export class Placeholder extends Mark {
  name = 'placeholder'
  toMarkdown: MarkWriter = { open: '!!', close: '!!' }

  get schema(): MarkSpec {
    return {
      expelEnclosingWhitespace: true,
      inclusive: Boolean(this.editor?.props.template),
      parseDOM: [{ tag: 'span.template-placeholder' }],
      toDOM: () => ['span', { class: 'template-placeholder' }, 0],
    }
  }
  override get plugins() {
    const extentAt = ({ state }: EditorView, position: number) =>
      !this.editor.props.template && markExtent(state.doc.resolve(Math.max(0, position)), state.schema.marks.placeholder)

    const moveTo = (view: EditorView, position: number) => {
      view.dispatch(view.state.tr.setSelection(TextSelection.near(view.state.doc.resolve(position))))
      return true
    }

    return [
      new Plugin({
        props: {
          handleTextInput: (view, from, to, text) => {
            const extent = extentAt(view, from)
            if (!extent) return false
            const start = Math.min(from, extent.from)
            const transaction = view.state.tr
              .removeMark(extent.from, extent.to, extent.mark)
              .insertText(text, start, Math.max(to, extent.to))
              .removeStoredMark(extent.mark)
            view.dispatch(transaction.setSelection(Selection.near(transaction.doc.resolve(start + text.length))))
            return true
          },
          handleKeyDown: (view, event) => {
            if (!view.editable || event.shiftKey || !view.state.selection.empty) return false
            const { from } = view.state.selection
            if (event.key === 'ArrowRight') {
              const extent = extentAt(view, from)
              return extent && moveTo(view, extent.to)
            }
            if (event.key !== 'Backspace' && event.key !== 'ArrowLeft') return false
            const extent = extentAt(view, from - 1)
            if (!extent) return false
            if (event.key === 'ArrowLeft') return moveTo(view, extent.from)
            view.dispatch(view.state.tr.delete(extent.from, extent.to).removeStoredMark(extent.mark))
            return true
          },
          handleClick: (view, _position, event) => {
            const isPlaceholder = event.target instanceof Element && event.target.closest('.template-placeholder')
            const extent = view.editable && isPlaceholder && extentAt(view, view.state.selection.from)
            if (!extent) return false
            event.preventDefault()
            event.stopPropagation()
            return moveTo(view, extent.from)
          },
        },
      }),
    ]
  }
}

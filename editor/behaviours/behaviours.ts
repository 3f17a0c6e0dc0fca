import { history, redo, undo } from 'prosemirror-history'
import { InputRule, undoInputRule } from 'prosemirror-inputrules'
import { AllSelection, type Command, type EditorState, Plugin, Selection, type Transaction } from 'prosemirror-state'
import { Decoration, DecorationSet } from 'prosemirror-view'
import { Extension, type SchemaArguments } from '../document/Extension'

export class History extends Extension {
  name = 'history'

  override keys() {
    return { 'Mod-z': undo, 'Mod-y': redo, 'Shift-Mod-z': redo, Backspace: undoInputRule }
  }
  override get plugins() {
    return [history()]
  }
}

const BEFORE_OPENING_QUOTE = /(?:^|[\s{[(<'"‘“])$/

/** Typed characters and their replacements. A quotation mark depends on the text before it. */
const REPLACEMENTS: [typed: string, replacement: string | ((before: string) => string)][] = [
  ['->', '→'],
  ['...', '…'],
  ['"', (before) => (BEFORE_OPENING_QUOTE.test(before) ? '“' : '”')],
  ["'", (before) => (BEFORE_OPENING_QUOTE.test(before) ? '‘' : '’')],
]

const isInsideCode = (before: string) => (before.match(/`/g)?.length ?? 0) % 2 === 1

export class SmartText extends Extension {
  name = 'smart_text'

  override inputRules() {
    return REPLACEMENTS.map(
      ([typed, replacement]) =>
        new InputRule(
          new RegExp(`${typed.replaceAll('.', '\\.')}$`),
          (state, _match, start, end) => {
            const { parent, parentOffset } = state.doc.resolve(start)
            const before = parent.textBetween(0, parentOffset, null, '\ufffc')
            // Characters in inline code aren't replaced. While the code is being typed, its closing backtick is still missing.
            if (isInsideCode(before)) return null
            return state.tr.insertText(typeof replacement === 'string' ? replacement : replacement(before), start, end)
          },
          { inCodeMark: false },
        ),
    )
  }
}

type TrailingNodeOptions = { node: string; notAfter: string[] }

/**
 * Merges the trailing line into the undo step of the input rule, so that one Backspace reverts both. This reads the plugin state of
 * `prosemirror-inputrules`: run `npm test tests/editor` after every update of it.
 */
function mergeIntoUndoStep({ plugins }: EditorState, transactions: readonly Transaction[], line: Transaction) {
  const rules = plugins.find(({ spec }) => spec.isInputRules)
  const undoable = rules && transactions.map((transaction) => transaction.getMeta(rules)).find(Boolean)
  if (!undoable) return line
  const { steps, docs } = undoable.transform
  return line.setMeta(rules, { ...undoable, transform: { steps: [...steps, ...line.steps], docs: [...docs, ...line.docs] } })
}

/** Adds an empty line if the document ends with a list, a table or the like, so that the user can continue below it. */
export class TrailingNode extends Extension<TrailingNodeOptions> {
  name = 'trailing_node'

  override get defaultOptions() {
    return { node: 'paragraph', notAfter: ['paragraph', 'heading'] }
  }
  override get plugins() {
    const { node, notAfter } = this.options
    return [
      new Plugin({
        appendTransaction: (transactions, _before, state) => {
          const { doc, schema, tr } = state
          if (!doc.lastChild || notAfter.includes(doc.lastChild.type.name)) return null
          // This line must not be an undo step: each undo would only remove it, it would be added again, and nothing else could be undone.
          const line = tr.insert(doc.content.size, schema.nodes[node].create()).setMeta('addToHistory', false).setMeta(this.name, true)
          return mergeIntoUndoStep(state, transactions, line)
        },
      }),
    ]
  }
}

/** Rejects changes that would make the document too long. One that is too long already can still be shortened. */
export class MaxLength extends Extension<{ maxLength?: number }> {
  name = 'maxlength'

  override get plugins() {
    const { maxLength } = this.options
    if (!maxLength) return []
    const isAllowed = (size: number, before: number) => size <= maxLength || size <= before
    return [
      new Plugin({
        filterTransaction: (transaction) =>
          transaction.getMeta('trailing_node') || isAllowed(transaction.doc.nodeSize, transaction.before.nodeSize),
      }),
    ]
  }
}

/** In messages, a new line continues the paragraph, because the gap between two paragraphs would look like a blank line. */
export class MessageLines extends Extension {
  name = 'message_lines'

  override keys({ schema }: SchemaArguments): Record<string, Command> {
    return {
      Enter: ({ selection: { $from }, tr }, dispatch) => {
        // Lists, quotes and code handle Enter themselves.
        if ($from.depth > 1 || $from.parent.type !== schema.nodes.paragraph) return false
        dispatch?.(tr.replaceSelectionWith(schema.nodes.br.create()).scrollIntoView())
        return true
      },
    }
  }
  override get plugins() {
    const enter = new KeyboardEvent('keydown', { key: 'Enter' })
    return [
      new Plugin({
        props: {
          // On a computer, Enter sends the message. Shift+Enter therefore does what Enter does in other texts, such as adding a list item.
          handleKeyDown: (view, { key, shiftKey }) =>
            key === 'Enter' && shiftKey && Boolean(view.someProp('handleKeyDown', (handle) => handle(view, enter))),
        },
      }),
    ]
  }
}

type SaveKeysOptions = { onSave?: () => void; onSaveAndExit?: () => void; onCancel?: () => void }

export class SaveKeys extends Extension<SaveKeysOptions> {
  name = 'keys'

  override get plugins() {
    return [
      new Plugin({
        props: {
          // Keeps ProseMirror from handling Escape, so that the key reaches the dialog around the editor.
          handleDOMEvents: { keydown: (_view, event) => event.key === 'Escape' && !event.metaKey },
          handleKeyDown: (view, event) => {
            const { selection, doc, tr } = view.state
            const end = { ArrowUp: Selection.atStart, ArrowDown: Selection.atEnd }[event.key]
            if (end && selection instanceof AllSelection) {
              view.dispatch(tr.setSelection(end(doc)))
              return true
            }
            const { onSave, onSaveAndExit, onCancel } = this.options
            const actions: Record<string, (() => void) | undefined> = { s: onSave, Enter: onSaveAndExit, Escape: onCancel }
            if (!event.metaKey || !(event.key in actions)) return false
            event.preventDefault()
            actions[event.key]?.()
            return true
          },
        },
      }),
    ]
  }
}

type EmptyPlaceholderOptions = { emptyNodeClass: string; placeholder: string }

/** Shows a placeholder in an empty document. */
export class EmptyPlaceholder extends Extension<EmptyPlaceholderOptions> {
  name = 'empty-placeholder'

  override get defaultOptions() {
    return { emptyNodeClass: 'placeholder', placeholder: '' }
  }
  override get plugins() {
    const { emptyNodeClass, placeholder } = this.options
    return [
      new Plugin({
        props: {
          decorations: ({ doc }) => {
            if (doc.childCount > 1 || doc.content.size > 2 || doc.firstChild?.type.name !== 'paragraph') return null
            const attributes = { class: emptyNodeClass, 'data-empty-text': placeholder }
            return DecorationSet.create(doc, [Decoration.node(0, doc.content.size, attributes)])
          },
        },
      }),
    ]
  }
}

import { type EditorState, Plugin, PluginKey } from 'prosemirror-state'
import { Decoration, DecorationSet } from 'prosemirror-view'
import { Extension } from '../document/Extension'

export type MentionsMenuState = { active: boolean; range: { from: number; to: number }; text: string }

const INACTIVE: MentionsMenuState = { active: false, range: { from: 0, to: 0 }, text: '' }
const MAX_NAME_LENGTH = 50

const key = new PluginKey<MentionsMenuState>('mentionsmenu')

export const mentionState = (state: EditorState): MentionsMenuState => key.getState(state) ?? INACTIVE

/**
 * Finds the mention that is being typed at the cursor: an "@" at the start of a word and the name after it, which may contain spaces. It
 * ends at the next "@". An "@" in a link doesn't count, because stored mentions are links.
 */
export function triggerCharacter({ selection, schema }: EditorState): MentionsMenuState {
  const { $from, empty } = selection
  if (!empty || $from.parent.type !== schema.nodes.paragraph) return INACTIVE
  const text = $from.parent.textBetween(0, $from.parent.content.size, '\0', '\0')
  const cursor = $from.parentOffset
  const start = cursor ? text.lastIndexOf('@', cursor - 1) : -1
  const isName =
    start >= 0 &&
    cursor - start <= MAX_NAME_LENGTH &&
    /^$|[\s\0]/.test(text[start - 1] ?? '') &&
    /^(?:\S[^\0]*)?$/.test(text.slice(start + 1, cursor))
  const isPlain = !schema.marks.link.isInSet($from.parent.childAfter(Math.max(0, start)).node?.marks ?? [])
  if (!isName || !isPlain) return INACTIVE
  const rest = text.slice(cursor).search(/\s?@|\0|$/)
  const from = $from.start() + start
  return { active: true, range: { from, to: $from.pos + rest }, text: text.slice(start, cursor + rest) }
}

type MentionOptions = { onOpen: (search: string) => void; onClose: () => void; isOpen: () => boolean }

/** Opens the mentions menu while a mention is being typed. */
export class MentionTrigger extends Extension<MentionOptions> {
  name = 'mentionsmenu'

  override get plugins() {
    const { onOpen, onClose, isOpen } = this.options
    return [
      new Plugin<MentionsMenuState>({
        key,
        state: { init: () => INACTIVE, apply: (_transaction, _old, _before, after) => triggerCharacter(after) },
        view: () => ({
          update: (view, before) => {
            const { doc, selection } = view.state
            if (before.doc === doc && before.selection.eq(selection)) return
            const { active, range } = mentionState(view.state)
            if (!active || !view.editable) onClose()
            else if (before.doc !== doc && view.hasFocus()) onOpen(doc.textBetween(range.from + 1, selection.from))
          },
        }),
        props: {
          // The open menu handles these keys.
          handleKeyDown: (_view, event) => isOpen() && ['Enter', 'Tab', 'ArrowUp', 'ArrowDown'].includes(event.key),
          handleClick: () => {
            onClose()
            return false
          },
          handleDOMEvents: {
            blur: () => {
              onClose()
              return false
            },
          },
          decorations: ({ doc, selection: { $from } }) =>
            $from.depth === 1 && $from.parent.type.name === 'paragraph'
              ? DecorationSet.create(doc, [Decoration.node($from.before(), $from.after(), { class: 'current-element' })])
              : null,
        },
      }),
    ]
  }
}

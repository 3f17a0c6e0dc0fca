import { lift, setBlockType, wrapIn } from 'prosemirror-commands'
import type { Attrs, NodeType } from 'prosemirror-model'
import { liftListItem, wrapInList } from 'prosemirror-schema-list'
import { type Command, TextSelection, type Transaction } from 'prosemirror-state'
import { nodeIsActive } from './queries'

/** Puts the selected blocks into a node of this type, or takes them out when they lie in one. */
export const wrapOrLift =
  (type: NodeType, attributes?: Attrs): Command =>
  (state, dispatch) =>
    nodeIsActive(type)(state) ? lift(state, dispatch) : wrapIn(type, attributes)(state, dispatch)

/** Makes the selected lines lines of this type, or of the other one when they are that already. */
export const toggleTextblock =
  (type: NodeType, otherwise: NodeType, attributes: Attrs = {}): Command =>
  (state, dispatch, view) =>
    (nodeIsActive(type, attributes)(state) ? setBlockType(otherwise) : setBlockType(type, attributes))(state, dispatch, view)

/** At the start of such a line the first Backspace takes its look away, and only the next one joins it to the text above. */
export const headingBackspace =
  (type: NodeType): Command =>
  (state, dispatch, view) => {
    const { empty, $from } = state.selection
    if (!empty || $from.parentOffset > 0 || $from.parent.type !== type) return false
    return setBlockType(type.schema.nodes.paragraph)(state, dispatch, view)
  }

/** Turns the innermost list around the selection into one of another kind. */
export function changeList(transaction: Transaction, listType: NodeType, itemType: NodeType): boolean {
  const { $from, anchor, head } = transaction.selection
  for (let depth = $from.depth; depth > 0; depth--) {
    const list = $from.node(depth)
    if (!list.type.name.endsWith('_list')) continue
    const items = list.children.map((item) => itemType.create(null, item.content))
    transaction.replaceWith($from.before(depth), $from.after(depth), listType.create(null, items))
    transaction.setSelection(TextSelection.create(transaction.doc, anchor, head))
    return true
  }
  return false
}

/** Makes the selected blocks a list, or takes them out when they are one of this kind. A list of another kind changes its kind. */
export const listToggle =
  (listType: NodeType, itemType: NodeType): Command =>
  (state, dispatch, view) => {
    if (nodeIsActive(listType)(state)) return liftListItem(itemType)(state, dispatch)
    const transaction = state.tr
    if (!changeList(transaction, listType, itemType)) return wrapInList(listType)(state, dispatch, view)
    dispatch?.(transaction.scrollIntoView())
    return true
  }

import { lift, setBlockType, wrapIn } from 'prosemirror-commands'
import type { Attrs, Node, NodeType } from 'prosemirror-model'
import { liftListItem, wrapInList } from 'prosemirror-schema-list'
import { type Command, NodeSelection, Selection, TextSelection, type Transaction } from 'prosemirror-state'
import { nodeIsActive } from './queries'

/** Replaces the selection with a node, and puts the cursor behind it. */
export const insertNode =
  (node: Node): Command =>
  (state, dispatch, view) => {
    dispatch?.(state.tr.replaceSelectionWith(node).scrollIntoView())
    // Without text below it, a video or horizontal line is selected now. What is typed next would replace it.
    const { selection, tr } = view?.state ?? state
    const below = selection instanceof NodeSelection && Selection.findFrom(selection.$to, 1, true)
    if (below) view?.dispatch(tr.setSelection(below).scrollIntoView())
    return true
  }

/** Wraps the selected blocks in a node of this type, or unwraps them if they are in one. */
export const wrapOrLift =
  (type: NodeType, attributes?: Attrs): Command =>
  (state, dispatch) =>
    nodeIsActive(type)(state) ? lift(state, dispatch) : wrapIn(type, attributes)(state, dispatch)

/** Changes the selected blocks to this type, or to `otherwise` if they have it already. */
export const toggleTextblock =
  (type: NodeType, otherwise: NodeType, attributes: Attrs = {}): Command =>
  (state, dispatch, view) =>
    (nodeIsActive(type, attributes)(state) ? setBlockType(otherwise) : setBlockType(type, attributes))(state, dispatch, view)

/** At the start of a heading or code block, the first Backspace turns it into a paragraph; the next one joins it to the text above. */
export const headingBackspace =
  (type: NodeType): Command =>
  (state, dispatch, view) => {
    const { empty, $from } = state.selection
    if (!empty || $from.parentOffset > 0 || $from.parent.type !== type) return false
    return setBlockType(type.schema.nodes.paragraph)(state, dispatch, view)
  }

/** Changes the type of the innermost list around the selection. */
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

/** Turns the selected blocks into a list, changes the type of an existing list, or unwraps a list of the same type. */
export const listToggle =
  (listType: NodeType, itemType: NodeType): Command =>
  (state, dispatch, view) => {
    if (nodeIsActive(listType)(state)) return liftListItem(itemType)(state, dispatch)
    const transaction = state.tr
    if (!changeList(transaction, listType, itemType)) return wrapInList(listType)(state, dispatch, view)
    dispatch?.(transaction.scrollIntoView())
    return true
  }

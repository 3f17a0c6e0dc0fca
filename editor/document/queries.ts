import type { Attrs, Mark, MarkType, Node, NodeType, ResolvedPos } from 'prosemirror-model'
import { type EditorState, NodeSelection } from 'prosemirror-state'

const matches = (node: Node, type: NodeType, attributes: Attrs) =>
  node.type === type && Object.entries(attributes).every(([name, value]) => node.attrs[name] === value)

/** Whether the selection is in, or is, a node of this type with these attributes. */
export const nodeIsActive =
  (type: NodeType, attributes: Attrs = {}) =>
  ({ selection }: EditorState): boolean => {
    if (selection instanceof NodeSelection && matches(selection.node, type, attributes)) return true
    const { $from } = selection
    for (let depth = $from.depth; depth > 0; depth--) if (matches($from.node(depth), type, attributes)) return true
    return false
  }

/** Whether the next typed character would have the mark, or part of the selection has it. */
export const markIsActive =
  (type: MarkType) =>
  ({ selection, storedMarks, doc }: EditorState): boolean => {
    const { from, to, $from, empty } = selection
    return empty ? Boolean(type.isInSet(storedMarks ?? $from.marks())) : doc.rangeHasMark(from, to, type)
  }

/** The range around a position in which all text has the same mark as the text right after the position. */
export function markExtent($position?: ResolvedPos, type?: MarkType): { from: number; to: number; mark: Mark } | false {
  if (!$position || !type) return false
  const { parent } = $position
  const { node, index, offset } = parent.childAfter($position.parentOffset)
  const mark = node && type.isInSet(node.marks)
  if (!node || !mark) return false
  let from = $position.start() + offset
  let to = from + node.nodeSize
  for (let before = index - 1; before >= 0 && mark.isInSet(parent.child(before).marks); before--) from -= parent.child(before).nodeSize
  for (let after = index + 1; after < parent.childCount && mark.isInSet(parent.child(after).marks); after++)
    to += parent.child(after).nodeSize
  return { from, to, mark }
}

/** The new link in the selection that has no URL yet, or else the link at the start of the selection. */
export function selectedLink(state: EditorState) {
  const { doc, selection, schema } = state
  const { link } = schema.marks
  const newLink = link.create({ href: '' })
  const edges: number[] = []
  doc.nodesBetween(selection.from, selection.to, (node, position) => {
    if (newLink.isInSet(node.marks)) edges.push(position, position + node.nodeSize)
  })
  if (edges.length) return { from: edges[0], to: edges.at(-1)!, mark: newLink }
  return markIsActive(link)(state) && markExtent(selection.$from, link)
}

/** Whether the cursor is in code, where typed characters have no special meaning. */
export function isInCode(state: EditorState): boolean {
  const { $head } = state.selection
  for (let depth = $head.depth; depth > 0; depth--) if ($head.node(depth).type.spec.code) return true
  return markIsActive(state.schema.marks.code_inline)(state)
}

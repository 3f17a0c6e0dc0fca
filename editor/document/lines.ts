import { Fragment, type Node, Slice } from 'prosemirror-model'

const isList = (block: Node) => block.type.name.endsWith('_list')

/** What stands before the items of a list where it is only text. */
function listMarker(list: Node, index: number): string {
  if (list.type.name === 'ordered_list') return `${list.attrs.order + index}. `
  if (list.type.name === 'checkbox_list') return list.child(index).attrs.checked ? '- [x] ' : '- [ ] '
  return '- '
}

/** The line that this content consists of, however deep it was taken from. */
function singleLine({ childCount, firstChild }: Fragment): Node | null {
  if (childCount !== 1) return null
  return firstChild!.isTextblock ? firstChild : singleLine(firstChild!.content)
}

/** The lines of these blocks as paragraphs: a table's cells hold nothing else. */
export function toParagraphs(content: Fragment): Node[] {
  return content.content.flatMap((block) => {
    const { schema } = block.type
    if (block.isTextblock) return schema.nodes.paragraph.create(null, block.content)
    if (!isList(block)) return toParagraphs(block.content)
    return block.children.flatMap((item, index) => {
      const [first, ...others] = toParagraphs(item.content)
      return [first.copy(Fragment.from(schema.text(listMarker(block, index))).append(first.content)), ...others]
    })
  })
}

/** What is put into a cell, so that it leaves the table whole. Other cells take their places beside it. */
export function fitIntoCell(slice: Slice): Slice {
  const { content } = slice
  if (!content.firstChild?.isBlock || content.content.every((block) => block.type.spec.tableRole)) return slice
  const line = singleLine(content)
  const lines = toParagraphs(line ? Fragment.from(line) : content)
  return lines.length ? new Slice(Fragment.from(lines), 1, 1) : Slice.empty
}

const SEPARATORS: Record<string, string> = { table: '\n', row: '\t', cell: ' ', header_cell: ' ' }

function textOf(block: Node): string {
  if (block.isTextblock || block.isLeaf) return block.textContent
  if (!isList(block)) return block.children.map(textOf).join(SEPARATORS[block.type.spec.tableRole] ?? '\n\n')
  const items = block.children.map((item, index) => listMarker(block, index) + item.children.map(textOf).join('\n'))
  return items.map((item) => item.replaceAll('\n', '\n  ')).join('\n')
}

/** What is copied, for programs that know no markup. */
export function clipboardText({ content }: Slice): string {
  const line = singleLine(content)
  return line ? textOf(line) : content.content.map(textOf).join('\n\n').trimEnd()
}

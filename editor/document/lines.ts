import { Fragment, type Node, Slice } from 'prosemirror-model'

const isList = (block: Node) => block.type.name.endsWith('_list')

/** The marker of a list item in plain text. */
function listMarker(list: Node, index: number): string {
  if (list.type.name === 'ordered_list') return `${list.attrs.order + index}. `
  if (list.type.name === 'checkbox_list') return list.child(index).attrs.checked ? '- [x] ' : '- [ ] '
  return '- '
}

/** Returns the text block if the content has only one, at any depth. */
function singleLine({ childCount, firstChild }: Fragment): Node | null {
  if (childCount !== 1) return null
  return firstChild!.isTextblock ? firstChild : singleLine(firstChild!.content)
}

/** Converts blocks to paragraphs, because a table cell can't contain any other blocks. */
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

/** Prepares content for insertion into a table cell, so that it doesn't split the table. Copied cells are inserted as cells. */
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

/** The plain text version of copied content. */
export function clipboardText({ content }: Slice): string {
  const line = singleLine(content)
  return line ? textOf(line) : content.content.map(textOf).join('\n\n').trimEnd()
}

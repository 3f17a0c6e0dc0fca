import { chainCommands } from 'prosemirror-commands'
import { DOMParser, Fragment, type NodeSpec } from 'prosemirror-model'
import { type EditorState, Plugin } from 'prosemirror-state'
import {
  CellSelection,
  deleteColumn,
  deleteRow,
  deleteTable,
  fixTables,
  goToNextCell,
  isInTable,
  selectedRect,
  setCellAttr,
  tableEditing,
  toggleHeader,
} from 'prosemirror-tables'
import { Decoration, DecorationSet, type EditorView } from 'prosemirror-view'
import { Node } from '../Extension'
import { toParagraphs } from '../lines'
import type { TokenSpec } from '../MarkdownParser'
import type { NodeWriter } from '../serializing/MarkdownSerializer'
import { addRowAfter, appendRow, continueInNewRow, createTable, enterTable, insertColumn, setColumnAttr } from './tableCommands'

export class Table extends Node {
  name = 'table'
  schema: NodeSpec = {
    content: 'tr+',
    tableRole: 'table',
    isolating: true,
    group: 'block',
    parseDOM: [{ tag: 'table' }],
    toDOM: () => [
      'div',
      { class: 'scrollable-wrapper' },
      ['div', { class: 'scrollable' }, ['table', { class: 'richtext-table', dir: 'auto' }, ['tbody', 0]]],
    ],
  }
  override toMarkdown: NodeWriter = (state, node) => {
    state.renderTable(node)
    state.closeBlock(node)
  }

  override parseMarkdown() {
    return { block: 'table' }
  }
  override commands() {
    return {
      createTable,
      setColumnAttr,
      addRowAfter,
      addColumnBefore: () => insertColumn('left'),
      addColumnAfter: () => insertColumn('right'),
      deleteColumn: () => deleteColumn,
      deleteRow: () => deleteRow,
      deleteTable: () => deleteTable,
      toggleHeaderColumn: () => toggleHeader('column'),
      toggleHeaderRow: () => toggleHeader('row'),
      toggleHeaderCell: () => toggleHeader('cell'),
      setCellAttr: ({ name, value }: { name: string; value: unknown }) => setCellAttr(name, value),
      fixTables: () => (state: EditorState, dispatch?: (transaction: typeof state.tr) => void) => {
        const transaction = fixTables(state)
        if (transaction) dispatch?.(transaction)
        return Boolean(transaction)
      },
    }
  }
  override keys() {
    return {
      Tab: chainCommands(goToNextCell(1), continueInNewRow),
      'Shift-Tab': goToNextCell(-1),
      Enter: appendRow,
      Backspace: enterTable(-1),
      Delete: enterTable(1),
    }
  }
  override get plugins() {
    return [tableEditing()]
  }
}

export class TableRow extends Node {
  name = 'tr'
  schema: NodeSpec = { content: '(th | td)*', tableRole: 'row', parseDOM: [{ tag: 'tr' }], toDOM: () => ['tr', 0] }

  override parseMarkdown() {
    return { block: 'tr' }
  }
}

/** Elements in pasted cells that our cells can't contain. */
const UNSUPPORTED_IN_CELL = 'li, h1, h2, h3, h4, h5, h6, blockquote, pre, hr'

function cellSchema(tag: 'td' | 'th', tableRole: string): NodeSpec {
  const getAttrs = (element: HTMLElement) => ({
    colspan: Number(element.getAttribute('colspan')) || 1,
    rowspan: Number(element.getAttribute('rowspan')) || 1,
    alignment: /^(?:left|center|right)$/.exec(element.style.textAlign || (element.getAttribute('align') ?? ''))?.[0] ?? null,
  })
  return {
    content: 'paragraph+',
    tableRole,
    isolating: true,
    attrs: { colspan: { default: 1 }, rowspan: { default: 1 }, alignment: { default: null } },
    parseDOM: [
      {
        tag,
        getAttrs: (element) => (element.querySelector(UNSUPPORTED_IN_CELL) ? getAttrs(element) : false),
        getContent: (element, schema) => Fragment.from(toParagraphs(DOMParser.fromSchema(schema).parse(element).content)),
      },
      { tag, getAttrs },
    ],
    toDOM: ({ attrs: { colspan, rowspan, alignment } }) => [
      tag,
      { colspan: colspan > 1 ? colspan : null, rowspan: rowspan > 1 ? rowspan : null, style: alignment && `text-align: ${alignment}` },
      0,
    ],
  }
}

const cellToken = (block: string): TokenSpec => ({ block, getAttrs: ({ info }) => ({ alignment: info || null }) })

type Grip = { className: string; isSelected: boolean; select: (state: EditorState) => void }

/** A handle that selects a row, a column or the whole table. */
function grip(position: number, { className, isSelected, select }: Grip): Decoration {
  const draw = (view: EditorView) => {
    const element = document.createElement('a')
    element.className = isSelected ? `${className} selected` : className
    element.addEventListener('mousedown', (event) => {
      event.preventDefault()
      event.stopImmediatePropagation()
      select(view.state)
    })
    return element
  }
  return Decoration.widget(position, draw, { key: `${className} ${isSelected}`, side: -1 })
}

/** Shows the grips that `gripsOf` returns while the selection is in a table. */
function grips(gripsOf: (state: EditorState) => Decoration[], readOnly = false): Plugin {
  const decorations = (state: EditorState) => (isInTable(state) ? DecorationSet.create(state.doc, gripsOf(state)) : null)
  return new Plugin({ props: readOnly ? {} : { decorations } })
}

const edgeClass = (index: number, count: number) => (index === 0 ? ' first' : index === count - 1 ? ' last' : '')

type BodyCellOptions = {
  readOnly?: boolean
  onSelectTable: (state: EditorState) => void
  onSelectRow: (index: number, state: EditorState) => void
}

export class TableCell extends Node<BodyCellOptions> {
  name = 'td'
  schema = cellSchema('td', 'cell')

  override parseMarkdown() {
    return cellToken('td')
  }
  override get plugins() {
    const { readOnly, onSelectTable, onSelectRow } = this.options
    const rowGrips = (state: EditorState) => {
      const { map, tableStart, top, bottom } = selectedRect(state)
      const { selection } = state
      const isRowSelection = selection instanceof CellSelection && selection.isRowSelection()
      const isTableSelection = isRowSelection && (selection as CellSelection).isColSelection()
      const positions = Array.from({ length: map.height }, (_, row) => tableStart + map.map[row * map.width] + 1)
      return [
        grip(positions[0], { className: 'grip-table', isSelected: isTableSelection, select: onSelectTable }),
        ...positions.map((position, row) =>
          grip(position, {
            className: `grip-row${edgeClass(row, map.height)}`,
            isSelected: isRowSelection && row >= top && row < bottom,
            select: (current) => onSelectRow(row, current),
          }),
        ),
      ]
    }
    return [grips(rowGrips, readOnly)]
  }
}

type HeaderCellOptions = { readOnly?: boolean; onSelectColumn: (index: number, state: EditorState) => void }

export class TableHeader extends Node<HeaderCellOptions> {
  name = 'th'
  schema = cellSchema('th', 'header_cell')

  override parseMarkdown() {
    return cellToken('th')
  }
  override get plugins() {
    const { readOnly, onSelectColumn } = this.options
    const columnGrips = (state: EditorState) => {
      const { map, tableStart, left, right } = selectedRect(state)
      const isColumnSelection = state.selection instanceof CellSelection && state.selection.isColSelection()
      return Array.from({ length: map.width }, (_, column) =>
        grip(tableStart + map.map[column] + 1, {
          className: `grip-column${edgeClass(column, map.width)}`,
          isSelected: isColumnSelection && column >= left && column < right,
          select: (current) => onSelectColumn(column, current),
        }),
      )
    }
    return [grips(columnGrips, readOnly)]
  }
}

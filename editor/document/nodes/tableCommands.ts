import type { NodeType } from 'prosemirror-model'
import { type Command, type EditorState, Selection, TextSelection, type Transaction } from 'prosemirror-state'
import { addColumn, addRow, CellSelection, isInTable, selectedRect, TableMap, type TableRect } from 'prosemirror-tables'

type CellPosition = { row?: number; column?: number }

type Alignment = 'left' | 'center' | 'right' | null

export const createTable =
  ({ rowsCount, colsCount }: { rowsCount: number; colsCount: number }): Command =>
  (state, dispatch) => {
    const { table, tr: row, td, th } = state.schema.nodes
    const cells = (type: NodeType) => Array.from({ length: colsCount }, () => type.createAndFill()!)
    const rows = Array.from({ length: rowsCount }, (_, index) => row.create(null, cells(index ? td : th)))
    const { anchor } = state.selection
    const transaction = state.tr.replaceSelectionWith(table.create(null, rows))
    dispatch?.(transaction.setSelection(TextSelection.near(transaction.doc.resolve(anchor + 1))).scrollIntoView())
    return true
  }

export const setColumnAttr =
  ({ index, alignment }: { index: number; alignment: Alignment }): Command =>
  (state, dispatch) => {
    if (!isInTable(state)) return false
    const { map, tableStart, table } = selectedRect(state)
    const transaction = state.tr
    for (const cell of map.cellsInRect({ left: index, right: index + 1, top: 0, bottom: map.height })) {
      transaction.setNodeMarkup(tableStart + cell, null, { ...table.nodeAt(cell)!.attrs, alignment })
    }
    dispatch?.(transaction)
    return true
  }

/** Adds a body row at this index, aligned like the header. */
function insertRow(state: EditorState, rect: TableRect, index: number): Transaction {
  const transaction = addRow(state.tr, rect, index)
  const table = transaction.doc.nodeAt(rect.tableStart - 1)!
  const { map, width } = TableMap.get(table)
  for (let column = 0; column < width; column++) {
    const { alignment } = table.nodeAt(map[column])!.attrs
    transaction.setNodeAttribute(rect.tableStart + map[index * width + column], 'alignment', alignment)
  }
  return transaction
}

/** Moves the cursor into a cell. A remaining selection would be replaced by the next typed character. */
function goToCell(transaction: Transaction, { tableStart }: TableRect, { row = 0, column = 0 }: CellPosition) {
  const { map, width } = TableMap.get(transaction.doc.nodeAt(tableStart - 1)!)
  const cell = transaction.doc.resolve(tableStart + map[row * width + column] + 1)
  return transaction.setSelection(Selection.near(cell)).scrollIntoView()
}

/** Inserts a row below the given one. */
export const addRowAfter =
  ({ index }: { index: number }): Command =>
  (state, dispatch) => {
    if (!isInTable(state)) return false
    const rect = selectedRect(state)
    dispatch?.(goToCell(insertRow(state, rect, index + 1), rect, { row: index + 1 }))
    return true
  }

/** Inserts a column to the left or right of the selected one. */
export const insertColumn =
  (side: 'left' | 'right'): Command =>
  (state, dispatch) => {
    if (!isInTable(state)) return false
    const rect = selectedRect(state)
    const column = rect[side]
    dispatch?.(goToCell(addColumn(state.tr, rect, column), rect, { column }))
    return true
  }

/** Adds a row at the end of the table without moving the cursor. */
export const appendRow: Command = (state, dispatch) => {
  if (!isInTable(state)) return false
  const rect = selectedRect(state)
  dispatch?.(insertRow(state, rect, rect.map.height))
  return true
}

/** Adds a row at the end of the table and moves the cursor there. */
export const continueInNewRow: Command = (state, dispatch) => {
  if (!isInTable(state)) return false
  const rect = selectedRect(state)
  const row = rect.map.height
  dispatch?.(goToCell(insertRow(state, rect, row), rect, { row }))
  return true
}

/**
 * Deleting next to a table moves the cursor into the table. By default the table would be selected, and the next typed character would
 * replace it.
 */
export const enterTable =
  (direction: -1 | 1): Command =>
  ({ selection, tr }, dispatch) => {
    const { $from, empty } = selection
    const isAtEdge = direction < 0 ? $from.parentOffset === 0 : $from.parentOffset === $from.parent.content.size
    if (!empty || !$from.parent.isTextblock || !isAtEdge) return false
    const edge = tr.doc.resolve(direction < 0 ? $from.before() : $from.after())
    const table = direction < 0 ? edge.nodeBefore : edge.nodeAfter
    if (table?.type.spec.tableRole !== 'table') return false
    if (!$from.parent.content.size) tr.delete($from.before(), $from.after())
    const inside = tr.doc.resolve(tr.mapping.map(edge.pos, -direction) + direction)
    dispatch?.(tr.setSelection(Selection.findFrom(inside, direction, true)!).scrollIntoView())
    return true
  }

/** Selects a row, a column, or the whole table around the selection. */
export function selectCells(state: EditorState, { row, column }: CellPosition) {
  const { map, tableStart } = selectedRect(state)
  const at = (y: number, x: number) => state.doc.resolve(tableStart + map.map[y * map.width + x])
  const first = at(row ?? 0, column ?? 0)
  const last = at(row ?? map.height - 1, column ?? map.width - 1)
  const selection = column === undefined ? CellSelection.rowSelection(first, last) : CellSelection.colSelection(first, last)
  return state.tr.setSelection(selection)
}

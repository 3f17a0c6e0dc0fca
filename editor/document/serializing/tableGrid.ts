import type { Node } from 'prosemirror-model'

/** The cells of a table by row and column. A cell that spans several positions is stored at the first one; the others are null. */
export function tableGrid(table: Node): (Node | null)[][] {
  const grid: (Node | null)[][] = Array.from({ length: table.childCount }, () => [])
  table.forEach((row, _offset, top) => {
    let left = 0
    row.forEach((cell) => {
      while (grid[top][left] !== undefined) left++
      for (let y = top; y < Math.min(top + cell.attrs.rowspan, grid.length); y++) {
        for (let x = left; x < left + cell.attrs.colspan; x++) grid[y][x] = y === top && x === left ? cell : null
      }
    })
  })
  const width = Math.max(1, ...grid.map((row) => row.length))
  return grid.map((row) => Array.from({ length: width }, (_, column) => row[column] ?? null))
}

/** The four cells of a code, and the one that has the keyboard. */
export interface CodeCells {
  digits: readonly string[]
  focus: number
}

export const CODE_LENGTH = 4

export const NO_CODE: CodeCells = { digits: Array(CODE_LENGTH).fill(''), focus: 0 }

const setCell = ({ digits }: CodeCells, index: number, digit: string, focus: number): CodeCells => ({
  digits: digits.with(index, digit),
  focus: Math.min(Math.max(focus, 0), CODE_LENGTH - 1),
})

/** Only the filled cells and the first empty one take a digit. */
export const isOpenCell = ({ digits }: CodeCells, index: number) => Boolean(digits[index]) || digits.slice(0, index).every(Boolean)

/** What stands in a cell after a key or a change; anything but a digit changes nothing. */
export const typeDigit = (cells: CodeCells, index: number, digit: string) =>
  /^\d$/.test(digit) ? setCell(cells, index, digit, index + 1) : cells

/** Empties the cell or, when it is empty already, the one before it. */
export function deleteDigit(cells: CodeCells, index: number): CodeCells {
  if (cells.digits[index]) return setCell(cells, index, '', index)
  return index > 0 ? setCell(cells, index - 1, '', index - 1) : cells
}

/** A whole code fits the first cell only. */
export function pasteCode(cells: CodeCells, index: number, pasted: string): CodeCells {
  const text = pasted.trim()
  if (text.length === 1) return typeDigit(cells, index, text)
  return index === 0 && /^\d{4}$/.test(text) ? { digits: [...text], focus: CODE_LENGTH - 1 } : cells
}

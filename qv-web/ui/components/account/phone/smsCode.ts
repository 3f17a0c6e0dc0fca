import { toLatinDigits } from 'qv-core/utilities/numbers'

/** The four digits of a code, and the index of the focused cell. */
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

/** Only the filled cells and the first empty one can be edited. */
export const isEnabledCell = ({ digits }: CodeCells, index: number) => Boolean(digits[index]) || digits.slice(0, index).every(Boolean)

/** Sets a cell's digit and moves the focus to the next cell. Ignores anything but a digit. */
export function typeDigit(cells: CodeCells, index: number, typed: string) {
  const digit = toLatinDigits(typed)
  return /^\d$/.test(digit) ? setCell(cells, index, digit, index + 1) : cells
}

/** Clears the cell or, if it is already empty, the one before it. */
export function deleteDigit(cells: CodeCells, index: number): CodeCells {
  if (cells.digits[index]) return setCell(cells, index, '', index)
  return index > 0 ? setCell(cells, index - 1, '', index - 1) : cells
}

/** A single digit can be pasted into any cell, a complete code only into the first one. */
export function pasteCode(cells: CodeCells, index: number, pasted: string): CodeCells {
  const text = toLatinDigits(pasted.trim())
  if (text.length === 1) return typeDigit(cells, index, text)
  return index === 0 && /^\d{4}$/.test(text) ? { digits: [...text], focus: CODE_LENGTH - 1 } : cells
}

import { readFile } from 'node:fs/promises'
import { CsvError, parse } from 'csv-parse/sync'
import { ensure } from '../errors'
import { contentPath, fileByAddress } from './fileStore'

const MAX_SIZE = 2_000_000

/** The text of an uploaded file. An address outside of our own store is never fetched. */
export async function readText(address: string): Promise<string> {
  const file = fileByAddress(address)
  ensure(file, 'Please upload the file first.')
  ensure(file.size <= MAX_SIZE, 'The file is too large.')
  const content = await readFile(contentPath(file))
  // Table programs call this "Unicode text".
  const isWide = content[0] === 0xff && content[1] === 0xfe
  return new TextDecoder(isWide ? 'utf-16le' : 'utf-8').decode(content)
}

export async function readCsv(address: string): Promise<string[][]> {
  const rows = parseCsv(await readText(address))
  ensure(rows.length > 0, 'The file has no rows.')
  return rows
}

const OPTIONS = { bom: true, trim: true, relax_quotes: true, relax_column_count: true }

function split(text: string, delimiter: string, to = -1): string[][] | undefined {
  try {
    return parse(text, { ...OPTIONS, delimiter, to })
  } catch (error) {
    if (error instanceof CsvError) return undefined
    throw error
  }
}

/**
 * Table programs separate cells as the country does: what divides the first row into most cells is the separator.
 * An empty row stays, so that a row's place is the number that a table program shows beside it.
 */
export function parseCsv(text: string): string[][] {
  const cells = [',', ';', '\t'].map((delimiter) => ({ delimiter, count: split(text, delimiter, 1)?.[0]?.length ?? 0 }))
  const { delimiter } = cells.reduce((best, each) => (each.count > best.count ? each : best))
  const rows = split(text, delimiter)
  ensure(rows, 'This is not a CSV file.')
  return rows
}

/** A cell that would run as a formula is taken as text by a table program. */
const escapeFormula = (text: string) => (/^[=@\t\r]|^[+-](?![\d\s().-]*$)/.test(text) ? `'${text}` : text)

export const writeCsv = (rows: (string | null | undefined)[][]) =>
  rows.map((row) => row.map((cell) => `"${escapeFormula(cell ?? '').replaceAll('"', '""')}"`).join(',')).join('\r\n')

import { isUtf8 } from 'node:buffer'
import { readFile } from 'node:fs/promises'
import { CsvError, parse } from 'csv-parse/sync'
import { ensure } from '../errors'
import { contentPath, findFileByUrl } from './fileStore'

const MAX_SIZE = 2_000_000

/** The text of an uploaded file. URLs of other sites are never fetched. */
export async function readText(url: string): Promise<string> {
  const file = findFileByUrl(url)
  ensure(file, 'Please upload the file first.')
  ensure(file.size <= MAX_SIZE, 'The file is too large.')
  const content = await readFile(contentPath(file))
  // Spreadsheet programs call this encoding "Unicode text".
  const isUtf16 = content[0] === 0xff && content[1] === 0xfe
  // On Windows in Western countries, plain "CSV" is saved in windows-1252.
  const encoding = isUtf8(content) ? 'utf-8' : 'windows-1252'
  // Without "stream", Node.js 20 turns "Š" and "’" into control characters.
  return new TextDecoder(isUtf16 ? 'utf-16le' : encoding).decode(content, { stream: true })
}

export async function readCsv(url: string): Promise<string[][]> {
  const rows = parseCsv(await readText(url))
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
 * The delimiter depends on the country settings of the spreadsheet program, so use the one that splits the first row into the most cells.
 * Empty rows are kept, so that row numbers match those in the spreadsheet.
 */
export function parseCsv(text: string): string[][] {
  const cells = [',', ';', '\t'].map((delimiter) => ({ delimiter, count: split(text, delimiter, 1)?.[0]?.length ?? 0 }))
  const { delimiter } = cells.reduce((best, each) => (each.count > best.count ? each : best))
  const rows = split(text, delimiter)
  ensure(rows, 'This is not a CSV file.')
  return rows
}

/** Adds a quote to texts that spreadsheet programs would run as a formula. */
const escapeFormula = (text: string) => (/^[=@\t\r]|^[+-](?![\d\s().-]*$)/.test(text) ? `'${text}` : text)

export const writeCsv = (rows: (string | null | undefined)[][]) =>
  rows.map((row) => row.map((cell) => `"${escapeFormula(cell ?? '').replaceAll('"', '""')}"`).join(',')).join('\r\n')

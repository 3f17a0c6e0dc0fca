import { readFile } from 'node:fs/promises'
import { contentPath, fileByAddress } from './http/files'
import { demand } from './refusal'

const LARGEST = 2_000_000

/** The rows of an uploaded CSV file. An address outside of our own store is never fetched. */
export async function readCsv(address: string): Promise<string[][]> {
  const file = fileByAddress(address)
  demand(file, 'Please upload the file first.')
  demand(file.size <= LARGEST, 'The file is too large.')
  const rows = parseCsv(await readFile(contentPath(file), 'utf8'))
  demand(rows.length > 0, 'The file has no rows.')
  return rows
}

export function parseCsv(text: string): string[][] {
  const separator = (text.split('\n', 1)[0] ?? '').includes(';') ? ';' : ','
  const rows: string[][] = [[]]
  // A cell is quoted, with doubled quotes inside, or ends at the next separator.
  for (const [, quoted, bare, end] of text
    .replace(/^\uFEFF/, '')
    .matchAll(new RegExp(`(?:"((?:[^"]|"")*)"|([^${separator}\\r\\n]*))(${separator}|\\r?\\n|$)`, 'g'))) {
    rows.at(-1)?.push((quoted?.replaceAll('""', '"') ?? bare ?? '').trim())
    if (end !== separator) rows.push([])
  }
  return rows.filter((row) => row.some(Boolean))
}

/** A cell that would run as a formula is taken as text by a table program. */
const plainCell = (text: string) => (/^[=@\t\r]|^[+-](?![\d\s().-]*$)/.test(text) ? `'${text}` : text)

export const writeCsv = (rows: (string | null | undefined)[][]) =>
  rows.map((row) => row.map((cell) => `"${plainCell(cell ?? '').replaceAll('"', '""')}"`).join(',')).join('\r\n')

/** The result of importing accounts from a file, as the API returns it. */
export interface AccountImport {
  created: number
  /** Rows that were rejected. Line 1 is the header row. */
  refused: { line: number; row: string; reason: string }[]
}

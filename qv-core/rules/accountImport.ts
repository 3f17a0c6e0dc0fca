/** What became of a file of people. The API hands it over as it is. */
export interface AccountImport {
  created: number
  /** The rows for which no account was made; the titles are line 1. */
  refused: { line: number; row: string; reason: string }[]
}

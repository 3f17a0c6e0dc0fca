import { EMAIL_REGEX } from './patterns'

interface EmailList {
  addresses: string[]
  /** Lines without an address, or with an invalid one. */
  notUnderstood: string[]
}

/** A cell of a table in quotes, which may contain line breaks. */
const QUOTED_CELL = /(?<=^|[,;\t])"(?:[^"]|"")*"(?=$|[,;\t\r])/gm
const SEPARATORS = /[\s,;<>()[\]"|]+/
const trimPunctuation = (word: string) => word.replace(/^(mailto:|['.:]+)+|(?<!['.:!?])['.:!?]+$/gi, '').toLowerCase()

/** Extracts the email addresses from any text, such as a table, a list or a copied email header. */
export function findEmails(text: string): EmailList {
  const addresses = new Set<string>()
  const notUnderstood: string[] = []
  const rows = text.replace(QUOTED_CELL, (cell) => cell.replace(/\s+/g, ' ')).split(/\r?\n/)
  for (const [index, line] of rows.entries()) {
    const words = line.split(SEPARATORS).map(trimPunctuation).filter(Boolean)
    const found = words.filter((word) => EMAIL_REGEX.test(word))
    for (const address of found) addresses.add(address)
    // The first row of a table holds the column titles.
    const isTitle = index === 0 && !line.includes('@')
    if (words.length > 0 && found.length < Math.max(words.filter((word) => word.includes('@')).length, 1) && !isTitle)
      notUnderstood.push(line.trim())
  }
  return { addresses: [...addresses], notUnderstood }
}

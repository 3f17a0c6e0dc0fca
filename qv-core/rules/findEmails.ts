import { EMAIL_REGEX } from './patterns'

interface EmailList {
  addresses: string[]
  /** The lines that name nobody. */
  notUnderstood: string[]
}

const SEPARATORS = /[\s,;<>()[\]"|]+/
const trimPunctuation = (word: string) => word.replace(/^(mailto:|['.:]+)+|(?<!['.:!?])['.:!?]+$/gi, '').toLowerCase()

/** Finds the email addresses in a text, wherever they stand in it: a table, a list, or what was copied from a mail. */
export function findEmails(text: string): EmailList {
  const addresses = new Set<string>()
  const notUnderstood: string[] = []
  for (const [index, line] of text.split(/\r?\n/).entries()) {
    const words = line.split(SEPARATORS).map(trimPunctuation).filter(Boolean)
    const found = words.filter((word) => EMAIL_REGEX.test(word))
    for (const address of found) addresses.add(address)
    // A table begins with the names of its columns.
    const isTitle = index === 0 && !line.includes('@')
    if (words.length > 0 && found.length < Math.max(words.filter((word) => word.includes('@')).length, 1) && !isTitle)
      notUnderstood.push(line.trim())
  }
  return { addresses: [...addresses], notUnderstood }
}

import { readFileSync } from 'node:fs'
import { root } from './install.mjs'

export const TOWN_FILE = 'town.json'

/** What whoever runs a town of his own says of it, where he has said something. */
export function readTown() {
  let text
  try {
    text = readFileSync(root + TOWN_FILE, 'utf8')
  } catch {
    return undefined
  }
  try {
    return JSON.parse(text)
  } catch ({ message }) {
    console.error(`${TOWN_FILE} can't be read: ${message}`)
    return process.exit(1)
  }
}

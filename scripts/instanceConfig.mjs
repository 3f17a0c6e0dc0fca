import { readFileSync } from 'node:fs'
import { root } from './install.mjs'

export const INSTANCE_FILE = 'town.json'

/** Reads the operator's settings for a self-hosted community, if the file exists. */
export function readInstanceConfig() {
  let text
  try {
    text = readFileSync(root + INSTANCE_FILE, 'utf8')
  } catch {
    return undefined
  }
  try {
    return JSON.parse(text)
  } catch ({ message }) {
    console.error(`${INSTANCE_FILE} can't be read: ${message}`)
    return process.exit(1)
  }
}

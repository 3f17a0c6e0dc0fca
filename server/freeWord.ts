import { randomBytes } from 'node:crypto'
import { folded } from 'qv-core/rules/searchable'

/** A word for an address, made from a name, with an ending where it is taken or says too little. */
export function freeWord(name: string | null | undefined, otherwise: string, isFree: (word: string) => boolean): string {
  const word = folded(name)
    .replace(/[^a-z\d]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 60)
  return word.length >= 3 && isFree(word) ? word : `${word || otherwise}-${randomBytes(4).toString('hex')}`
}

import { randomInt } from 'node:crypto'
import { ensure } from '../errors'
import { limitGuesses } from '../limits/rateLimits'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'

/** A code with which a guardian's children sign up. The code itself is the `_id`, so no two guardians can have the same one. */
interface ClassCode extends Stored {
  guardian: string
  place: number
}

const codes = new Collection<ClassCode>('classCodes', { guardian: 'guardian', place: 'place' })

const MAX_CODES = 10
const CODE_LENGTH = 6
/** Children copy codes from a board: no characters that look alike, and no vowels, which could form words. */
const CODE_CHARACTERS = 'BCDFGHJKMNPQRSTVWXZ23456789'

const normalizeCode = (text: string) => text.trim().toUpperCase()

export const classCodesOf = (guardian: string) => codes.list({ guardian }, { order: 'place' }).map(({ _id }) => _id)

export const guardianByCode = (code: string) =>
  limitGuesses(code, (): UserRecord | undefined => {
    const guardian = users.get(codes.get(normalizeCode(code))?.guardian)
    return guardian?.accountStatus === 'inactive' ? undefined : guardian
  })

export function guardianFieldsFrom(code: string) {
  const guardian = guardianByCode(code)
  ensure(guardian, 'Invalid Code')
  return { guardian: guardian._id, guardianCode: normalizeCode(code) }
}

export const addClassCode = (guardian: string, code: string) => codes.insert({ _id: code, guardian, place: Date.parse(timestamp()) })

/** Codes are random. If guardians could choose them, they could take codes similar to another guardian's and wait for typos. */
export function createClassCode(guardian: string) {
  ensure(classCodesOf(guardian).length < MAX_CODES, `You have ${MAX_CODES} codes already. Please use one of them, or delete one.`)
  let code: string
  do code = Array.from({ length: CODE_LENGTH }, () => CODE_CHARACTERS[randomInt(CODE_CHARACTERS.length)]).join('')
  while (codes.get(code))
  addClassCode(guardian, code)
}

/**
 * Deletes all codes of a guardian except `kept`, which may include codes that another window has deleted. Heroes who have signed up with a
 * deleted code keep their accounts.
 */
export function deleteOtherClassCodes(guardian: string, kept: readonly string[]) {
  const keptCodes = kept.map(normalizeCode)
  for (const code of classCodesOf(guardian)) if (!keptCodes.includes(code)) codes.remove(code)
}

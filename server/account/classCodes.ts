import { randomInt } from 'node:crypto'
import { guessed } from '../brake'
import { type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { Collection, type Stored } from '../store/collection'
import { moment } from '../store/moment'

/** A code with which children sign up; it is the `_id`, so that no two guardians have the same. */
interface ClassCode extends Stored {
  guardian: string
  place: number
}

const codes = new Collection<ClassCode>('classCodes', { guardian: 'guardian', place: 'place' })

const MOST = 10
const LENGTH = 6
/** Children copy them from a board: no sign looks like another, and no word comes of them. */
const SIGNS = 'BCDFGHJKMNPQRSTVWXZ23456789'

const codeFrom = (text: string) => text.trim().toUpperCase()

export const classCodesOf = (guardian: string) => codes.list({ guardian }, { order: 'place' }).map(({ _id }) => _id)

export const guardianWith = (code: string) =>
  guessed(code, (): UserRecord | undefined => {
    const guardian = users.get(codes.get(codeFrom(code))?.guardian)
    return guardian?.accountStatus === 'inactive' ? undefined : guardian
  })

/** What a child's account keeps of the code with which it came. */
export function broughtBy(code: string) {
  const guardian = guardianWith(code)
  demand(guardian, 'Invalid Code')
  return { guardian: guardian._id, guardianCode: codeFrom(code) }
}

export const giveClassCode = (guardian: string, code: string) => codes.insert({ _id: code, guardian, place: Date.parse(moment()) })

/** Nobody chooses a code: he could take those around another's, and wait for children who mistype it. */
export function makeClassCode(guardian: string) {
  demand(classCodesOf(guardian).length < MOST, `You have ${MOST} codes already. Please use one of them, or delete one.`)
  let code: string
  do code = Array.from({ length: LENGTH }, () => SIGNS[randomInt(SIGNS.length)]).join('')
  while (codes.get(code))
  giveClassCode(guardian, code)
}

/** Deletes a guardian's other codes. Heroes who have signed up with one keep their accounts. */
export function keepClassCodes(guardian: string, kept: readonly string[]) {
  const own = classCodesOf(guardian)
  const list = kept.map(codeFrom)
  demand(
    list.every((code) => own.includes(code)),
    'New codes are made for you. Please reload the page.',
  )
  for (const code of own) if (!list.includes(code)) codes.remove(code)
}

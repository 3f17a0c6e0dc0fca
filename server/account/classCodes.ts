import { randomInt } from 'node:crypto'
import { guessed } from '../brake'
import { type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { Collection, type Stored } from '../store/collection'

/** A code with which children sign up; it is the `_id`, so that no two guardians have the same. */
interface ClassCode extends Stored {
  guardian: string
  place: number
}

const codes = new Collection<ClassCode>('classCodes', { guardian: 'guardian', place: 'place' })

const MOST = 10
const LENGTH = 6
/** Children copy them from a board: no sign looks like another. */
const SIGNS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789'

const codeFrom = (text: string) => text.trim().toUpperCase()

const listOf = (guardian: string) => codes.list({ guardian }, { order: 'place' })

export const classCodesOf = (guardian: string) => listOf(guardian).map(({ _id }) => _id)

function ownerOf(code: string): UserRecord | undefined {
  const owner = users.get(codes.get(codeFrom(code))?.guardian)
  return owner?.accountStatus === 'inactive' ? undefined : owner
}

export const isClassCode = (code: string) => ownerOf(code) !== undefined

export function guardianWith(code: string): UserRecord {
  const guardian = guessed(() => ownerOf(code))
  demand(guardian, 'Invalid Code')
  return guardian
}

/** What a child's account keeps of the code with which it came. */
export const broughtBy = (code: string) => ({ guardian: guardianWith(code)._id, guardianCode: codeFrom(code) })

/** Nobody chooses a code: he could take those around another's, and wait for children who mistype it. */
export function makeClassCode(guardian: string) {
  const own = listOf(guardian)
  demand(own.length < MOST, `You have ${MOST} codes already. Please use one of them, or delete one.`)
  let code: string
  do code = Array.from({ length: LENGTH }, () => SIGNS[randomInt(SIGNS.length)]).join('')
  while (codes.get(code))
  codes.insert({ _id: code, guardian, place: (own.at(-1)?.place ?? 0) + 1 })
}

/** Deletes a guardian's other codes. One with which a child has signed up stays. */
export function keepClassCodes(guardian: string, kept: readonly string[]) {
  const own = classCodesOf(guardian)
  const list = kept.map(codeFrom)
  demand(
    list.every((code) => own.includes(code)),
    'New codes are made for you. Please reload the page.',
  )
  for (const code of own) if (!list.includes(code) && users.count({ guardianCode: code }) === 0) codes.remove(code)
}

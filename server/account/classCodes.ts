import { guessed } from '../brake'
import { users } from '../records'
import { demand } from '../refusal'
import { Collection, type Stored } from '../store/collection'

/** A code with which children sign up; it is the `_id`, so that no two guardians have the same. */
interface ClassCode extends Stored {
  guardian: string
  place: number
}

const codes = new Collection<ClassCode>('classCodes', { guardian: 'guardian', place: 'place' })

const codeFrom = (text: string) => text.trim().toUpperCase()

export const classCodesOf = (guardian: string) => codes.list({ guardian }, { order: 'place' }).map(({ _id }) => _id)

export const isClassCode = (code: string) => codes.get(codeFrom(code)) !== undefined

export function guardianWith(code: string) {
  const found = guessed(() => codes.get(codeFrom(code)))
  const guardian = users.get(found?.guardian)
  demand(found && guardian, 'Invalid Code')
  return { guardian: guardian._id, guardianCode: found._id }
}

/** Replaces a guardian's codes. One with which a child has signed up stays. */
export function setClassCodes(guardian: string, wanted: readonly string[]) {
  const list = [...new Set(wanted.map(codeFrom))]
  for (const code of list) {
    demand(/^\S{3,15}$/.test(code), 'A code has 3 to 15 letters and digits.')
    demand((codes.get(code)?.guardian ?? guardian) === guardian, 'Invalid or Existing code!')
  }
  const used = classCodesOf(guardian).filter((code) => !list.includes(code) && users.count({ guardianCode: code }) > 0)
  codes.removeWhere({ guardian })
  for (const [place, code] of [...used, ...list].entries()) codes.insert({ _id: code, guardian, place })
}

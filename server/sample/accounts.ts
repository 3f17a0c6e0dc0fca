import { randomBytes, randomInt } from 'node:crypto'
import { ensureValidPassword, hashPassword } from '../account/password'
import { settings } from '../settings'
import { Collection, type Stored } from '../store/collection'
import { users } from '../store/records'
import type { Name } from './people'

/** The password of all sample accounts. Its text is stored, so that each start can print it. */
interface SamplePassword extends Stored {
  text: string
  hash: string
}
const passwords = new Collection<SamplePassword>('samplePasswords', {})
const ID = 'sample'

const LISTED_ACCOUNTS: [Name, string][] = [
  ['alma', 'a member of several groups'],
  ['noor', 'administrator of the group River Commons'],
  ['ruth', 'super admin, who manages everything and can create new groups'],
  ['jonas', 'joined three days ago'],
  ['lena', 'guardian of two heroes in the quest edition, with the class code OWLS'],
]

const generatePassword = () => `${randomBytes(6).toString('hex')}-${randomInt(10, 100)}`

export async function choosePassword(): Promise<SamplePassword> {
  const text = settings.samplePassword ?? generatePassword()
  ensureValidPassword(text)
  return { _id: ID, text, hash: await hashPassword(text) }
}

export const isSampleInstance = () => passwords.get(ID) !== undefined

export const savePassword = (password: SamplePassword) => passwords.insert(password)

/** Some accounts to log in with, without those whose password was changed. */
export function sampleAccounts(): string[] {
  const password = passwords.get(ID)
  if (!password) return []
  const lines = LISTED_ACCOUNTS.flatMap(([username, description]) => {
    const user = users.first({ username })
    return user?.password === password.hash ? [`  ${user.email?.padEnd(26)} ${description}`] : []
  })
  return lines.length > 0 ? [`Log in with the password ${password.text} as`, ...lines] : []
}

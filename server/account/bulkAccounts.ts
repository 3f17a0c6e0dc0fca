import { EMAIL_REGEX } from 'qv-core/utilities/patterns'
import { readCsv } from '../csv'
import { asCaller } from '../http/caller'
import { users } from '../records'
import { demand } from '../refusal'
import { transaction } from '../store/database'
import { emailAddress, openAccount, personName, usernameFrom } from './accounts'
import { sendClaimLetter } from './letters'

/** Makes an account for each row that has a new e-mail address; its owner gets a link with which he claims it. */
export async function makeAccountsFrom(csvFileUrl: string): Promise<true> {
  const [titles = [], ...rows] = await readCsv(csvFileUrl)
  const columns = titles.map((title) => title.toLowerCase().replace(/[^a-z]/g, ''))
  const column = (...names: string[]) => columns.findIndex((title) => names.includes(title))
  const [email, name, first, last] = [column('email'), column('name', 'fullname'), column('firstname'), column('lastname')]
  demand(email >= 0, 'The first row has to name the columns, and one of them "email".')
  // However many: an administrator of the platform wants it.
  return asCaller('', () =>
    transaction(() => {
      for (const row of rows) {
        const address = emailAddress(row[email])
        if (!address || !EMAIL_REGEX.test(address) || users.first({ email: address })) continue
        const full_name = personName(row[name]) || personName(row[first], row[last]) || (address.split('@')[0] ?? '')
        const username = usernameFrom(full_name)
        const user = openAccount({ type: 'normal', accountStatus: 'invited', username, email: address, profile: { full_name } })
        sendClaimLetter(user, address, undefined)
      }
      return true
    }),
  )
}

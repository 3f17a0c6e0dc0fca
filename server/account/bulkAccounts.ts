import type { AccountsFromFile } from 'qv-core/rules/accountsFromFile'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { readCsv } from '../csv'
import { inPieces } from '../errands'
import { asCaller } from '../http/caller'
import { users } from '../records'
import { demand } from '../refusal'
import { emailAddress, openAccount, personName, usernameFrom } from './accounts'
import { sendClaimLetter } from './letters'

/** Makes an account for each row that has a new email address; its owner gets a link with which he claims it. Tells why the others got none. */
export async function makeAccountsFrom(csvFileUrl: string): Promise<AccountsFromFile> {
  const [titles = [], ...rows] = await readCsv(csvFileUrl)
  const columns = titles.map((title) => title.toLowerCase().replace(/[^a-z]/g, ''))
  const column = (...names: string[]) => columns.findIndex((title) => names.includes(title))
  const [email, name, first, last] = [column('email'), column('name', 'fullname'), column('firstname'), column('lastname')]
  demand(email >= 0, 'The first row has to name the columns, and one of them "email".')

  const result: AccountsFromFile = { created: 0, refused: [] }
  function makeAccount(row: string[], index: number) {
    if (!row.some(Boolean)) return
    const address = emailAddress(row[email])
    const isAddress = address && address.length <= 254 && EMAIL_REGEX.test(address)
    if (!isAddress || users.first({ email: address })) {
      const reason = isAddress ? 'There is an account with this address already.' : 'This row has no valid email address.'
      // The titles are the first row.
      result.refused.push({ line: index + 2, row: row.filter(Boolean).join(', '), reason })
      return
    }
    const full_name = personName(row[name]) || personName(row[first], row[last]) || (address.split('@')[0] ?? '')
    const username = usernameFrom(full_name)
    const user = openAccount({ type: 'normal', accountStatus: 'invited', username, email: address, profile: { full_name } })
    sendClaimLetter(user, address, undefined, { by: 'town' })
    result.created += 1
  }
  // However many: an administrator of the platform wants it.
  await asCaller('', () => inPieces(rows, makeAccount))
  return result
}

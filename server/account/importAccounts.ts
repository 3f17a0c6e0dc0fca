import type { AccountImport } from 'qv-core/rules/accountImport'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { ensure } from '../errors'
import { readCsv } from '../files/csv'
import { runAsCaller } from '../http/caller'
import { forEachInBatches } from '../scheduling/backgroundJobs'
import { users } from '../store/records'
import { createAccount, normalizeEmail, personName, usernameFrom } from './accounts'
import { sendClaimEmail } from './emails'

/** Creates an account for each row with a new email address, and emails its owner a link to claim it. The result lists the skipped rows. */
export async function importAccounts(csvFileUrl: string): Promise<AccountImport> {
  const [titles = [], ...rows] = await readCsv(csvFileUrl)
  const columns = titles.map((title) => title.toLowerCase().replace(/[^a-z]/g, ''))
  const column = (...names: string[]) => columns.findIndex((title) => names.includes(title))
  const [email, name, first, last] = [column('email'), column('name', 'fullname'), column('firstname'), column('lastname')]
  ensure(email >= 0, 'The first row must contain the names of the columns, including "email".')

  const result: AccountImport = { created: 0, refused: [] }
  function importRow(row: string[], index: number) {
    if (!row.some(Boolean)) return
    const address = normalizeEmail(row[email])
    const isValid = address && address.length <= 254 && EMAIL_REGEX.test(address)
    if (!isValid || users.first({ email: address })) {
      const reason = isValid ? 'There is already an account with this address.' : 'This row has no valid email address.'
      // Lines are counted from 1, and the first one holds the titles.
      result.refused.push({ line: index + 2, row: row.filter(Boolean).join(', '), reason })
      return
    }
    const full_name = personName(row[name]) || personName(row[first], row[last]) || (address.split('@')[0] ?? '')
    const username = usernameFrom(full_name)
    const user = createAccount({ type: 'normal', accountStatus: 'invited', username, email: address, profile: { full_name } })
    sendClaimEmail(user, address, undefined, { sender: 'system' })
    result.created += 1
  }
  // With an empty caller, no rate limits apply: a super admin requested this import.
  await runAsCaller('', () => forEachInBatches(rows, importRow))
  return result
}

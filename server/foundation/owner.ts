import { openAccount, usernameFrom } from '../account/accounts'
import { claimLink, sendClaimLetter } from '../account/letters'
import { note } from '../log'
import { type UserRecord, users } from '../records'
import { transaction } from '../store/database'
import { openPlatform, templates } from '.'

const isUnclaimed = ({ accountStatus }: UserRecord) => accountStatus === 'invited'

/** An account without a login, which leaves the owner the choice of his name. The first one comes with what every installation needs. */
function prepareOwner(email: string): UserRecord {
  const isFirst = users.count() === 0
  const [full_name = ''] = email.split('@')
  const account = { type: 'normal', accountStatus: 'invited', username: usernameFrom(), isUserSuperAdmin: true } as const
  const owner = openAccount({ ...account, email, profile: { full_name } })
  if (isFirst) for (const make of [openPlatform, ...templates]) make(owner)
  return owner
}

/**
 * Lets the person with this address look after everything. He gets a letter with which the account becomes his; until he has
 * opened it, each start gives its link anew.
 */
export const welcomeOwner = (email: string): URL | undefined =>
  transaction(() => {
    const known = users.first({ email })
    // An earlier start had another address, perhaps a mistyped one: the letter that went there opens nothing any more.
    const mistaken = users.list({ isUserSuperAdmin: true }).find((each) => isUnclaimed(each) && each.email !== email)
    if (mistaken) users.update(mistaken._id, known ? { email: null, isUserSuperAdmin: false } : { email })

    const owner = known ?? users.first({ email }) ?? prepareOwner(email)
    if (!known) sendClaimLetter(owner, email)
    if (isUnclaimed(owner) || owner.isVerified) users.update(owner._id, { isUserSuperAdmin: true })
    else note(`${email} has not confirmed this address yet. Who looks after everything has to: then please start the server again.`)
    return isUnclaimed(owner) ? claimLink(owner, email) : undefined
  })

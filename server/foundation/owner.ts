import { openAccount, usernameFrom } from '../account/accounts'
import { reopenAccount } from '../account/closing'
import { claimLink, sendClaimLetter } from '../account/letters'
import { setStanding } from '../group/standing'
import { note } from '../log'
import { cards, feedUrlOf, groups, memberships, type UserRecord, users } from '../records'
import { cardPath, groupOfCard, isInstitution } from '../rights'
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
 * opened it, each start gives its link anew. An account that was closed is open again.
 */
export const welcomeOwner = (email: string): URL | undefined =>
  transaction(() => {
    const known = users.first({ email })
    if (known?.accountStatus === 'inactive') reopenAccount(known)
    // An earlier start had another address, perhaps a mistyped one: the letter that went there opens nothing any more. Who has
    // looked after everything before is named again when the old settings come back, and takes nothing from whom he has invited.
    const isAgain = known !== undefined && known.isUserSuperAdmin === true && !isUnclaimed(known)
    const mistaken = isAgain ? undefined : users.list({ isUserSuperAdmin: true }).find((each) => isUnclaimed(each) && each.email !== email)
    if (mistaken) users.update(mistaken._id, known ? { email: null, isUserSuperAdmin: false } : { email })

    const owner = known ?? users.first({ email }) ?? prepareOwner(email)
    if (!known) sendClaimLetter(owner, email)
    if (!isUnclaimed(owner) && !owner.isVerified) {
      note(`${email} has not confirmed this address yet. Who looks after everything has to: then please start the server again.`)
      return undefined
    }
    users.update(owner._id, { isUserSuperAdmin: true })
    if (isUnclaimed(owner)) return claimLink(owner, email)
    if (!owner.isUserSuperAdmin || known?.accountStatus === 'inactive') note(`${email} now looks after everything.`)
    return undefined
  })

/** What every installation needs was made in somebody's name, who could change it for ever. */
function handOver(former: UserRecord, owner: UserRecord) {
  const feed = feedUrlOf(former._id)
  for (const card of cards.list({ author: former._id })) {
    const isPrivate = groupOfCard(card) || cardPath(card).some(({ url }) => url === feed)
    if (!isPrivate && (isInstitution(card) || card.isTemplate)) cards.update(card._id, { author: owner._id })
  }
  for (const { group: id } of memberships.list({ user: former._id, standing: 'admin' })) {
    const group = groups.get(id)
    if (!group?.isTemplate) continue
    setStanding(group, owner._id, 'admin')
    setStanding(group, former._id, undefined)
  }
}

/** Takes back the rights over everything. The account stays, with all that it wrote and its own groups. */
export const releaseOwner = (email: string) =>
  transaction(() => {
    const former = users.first({ email })
    if (!former?.isUserSuperAdmin) return note(`${email} doesn't look after everything.`)
    const next = users
      .list({ isUserSuperAdmin: true }, { order: 'created' })
      .find((each) => each._id !== former._id && (each.accountStatus ?? 'active') === 'active')
    if (!next) return note(`${email} still looks after everything, because nobody else does yet.`)
    handOver(former, next)
    users.update(former._id, { isUserSuperAdmin: false })
    note(`${email} no longer looks after everything.`)
  })

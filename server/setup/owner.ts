import { createAccount, usernameFrom } from '../account/accounts'
import { reactivateAccount } from '../account/deactivation'
import { claimLink, sendClaimEmail } from '../account/emails'
import { setStanding } from '../group/standing'
import { logInfo } from '../log'
import { cardPath, groupOfCard, isStructural } from '../permissions'
import { transaction } from '../store/database'
import { cards, feedUrl, groups, memberships, type UserRecord, users } from '../store/records'
import { createPlatform, templates } from '.'

const isUnclaimed = ({ accountStatus }: UserRecord) => accountStatus === 'invited'

/** Creates an account that the owner claims with a name and password of their own. The first owner also gets the platform's content. */
function prepareOwner(email: string): UserRecord {
  const isFirst = users.count() === 0
  const [full_name = ''] = email.split('@')
  const account = { type: 'normal', accountStatus: 'invited', username: usernameFrom(), isUserSuperAdmin: true } as const
  const owner = createAccount({ ...account, email, profile: { full_name } })
  if (isFirst) for (const make of [createPlatform, ...templates]) make(owner)
  return owner
}

/**
 * Makes the person with this email a super admin. A new owner gets an email to claim their account, and each start returns the link again
 * until they have used it. A deactivated account is reactivated.
 */
export const addOwner = (email: string): URL | undefined =>
  transaction(() => {
    const existing = users.first({ email })
    if (existing?.accountStatus === 'inactive') reactivateAccount(existing)
    // If another super admin hasn't claimed their account, the owner's email was mistyped at an earlier start. The claim link that was sent
    // there becomes invalid. The exception is a start with the email of a previous owner: then the unclaimed account belongs to the next
    // owner, whose link stays valid.
    const isEarlierOwner = existing !== undefined && existing.isUserSuperAdmin === true && !isUnclaimed(existing)
    const mistyped = isEarlierOwner
      ? undefined
      : users.list({ isUserSuperAdmin: true }).find((each) => isUnclaimed(each) && each.email !== email)
    if (mistyped) users.update(mistyped._id, existing ? { email: null, isUserSuperAdmin: false } : { email })

    const owner = existing ?? users.first({ email }) ?? prepareOwner(email)
    if (!existing) sendClaimEmail(owner, email)
    if (!isUnclaimed(owner) && !owner.isVerified) {
      logInfo(`${email} has not confirmed this address yet. Super admins have to: please confirm it, then restart the server.`)
      return undefined
    }
    users.update(owner._id, { isUserSuperAdmin: true })
    if (isUnclaimed(owner)) return claimLink(owner, email)
    if (!owner.isUserSuperAdmin || existing?.accountStatus === 'inactive') logInfo(`${email} is now a super admin.`)
    return undefined
  })

/** Transfers the platform's content to another owner. Otherwise the former owner could still change it as its author. */
function transferToOwner(former: UserRecord, owner: UserRecord) {
  const feed = feedUrl(former._id)
  for (const card of cards.list({ author: former._id })) {
    const isPrivate = groupOfCard(card) || cardPath(card).some(({ url }) => url === feed)
    if (!isPrivate && (isStructural(card) || card.isTemplate)) cards.update(card._id, { author: owner._id })
  }
  for (const { group: id } of memberships.list({ user: former._id, standing: 'admin' })) {
    const group = groups.get(id)
    if (!group?.isTemplate) continue
    setStanding(group, owner._id, 'admin')
    setStanding(group, former._id, undefined)
  }
}

/** Takes away a person's super admin rights. They keep their account, their posts and their own groups. */
export const removeOwner = (email: string) =>
  transaction(() => {
    const former = users.first({ email })
    if (!former?.isUserSuperAdmin) return logInfo(`${email} is not a super admin.`)
    const next = users
      .list({ isUserSuperAdmin: true }, { order: 'created' })
      .find((each) => each._id !== former._id && (each.accountStatus ?? 'active') === 'active')
    if (!next) return logInfo(`${email} is still a super admin, because there is no other one yet.`)
    transferToOwner(former, next)
    users.update(former._id, { isUserSuperAdmin: false })
    logInfo(`${email} is no longer a super admin.`)
  })

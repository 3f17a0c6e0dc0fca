import { formatDollars } from 'qv-core/rules/money'
import { loginLink } from '../account/emails'
import { formatStart, spanOf } from '../event/sessions'
import { escapeMarkdown } from '../input/plainText'
import { type MailText, mailText, sendMail } from '../mail/sendMail'
import { deliver } from '../notification/notify'
import { type GroupRecord, groups, memberships, type UserRecord, users } from '../store/records'
import { type OrderRecord, tickets } from './order'
import { customerOf, customers, merchants, paymentIntents, type SubscriptionRecord } from './paymentRecords'
import { products } from './product'

// Emails about purchases, and notifications for buyers who can log in.

/** Whether the user is a guest: they bought something without an account, and haven't claimed the account that was created for them. */
const isGuest = ({ accountStatus }: UserRecord) => accountStatus === 'invited'

/** The buyer's list of purchases, which also shows tickets that were passed on or are no longer valid. */
const orderPath = (order: string) => `/u/profile?tab=purchases&orderId=${order}`

/** Members without an email address in their account have entered one at the checkout. */
function emailUser(user: UserRecord, subject: MailText, text: MailText) {
  const email = user.email ?? customerOf(user._id)?.email
  if (email) sendMail('system', email, subject, text)
}

function notifyUser(user: UserRecord, group: GroupRecord, body: string, link: string) {
  if (!isGuest(user)) deliver(user._id, 'notifyGroupsOfTarget', null, { target: { collection: 'GROUP', id: group._id }, body, link })
}

export function sendPurchaseConfirmation({ _id, user: buyer, group: seller, purchaseRequests, paymentIntent, subscription }: OrderRecord) {
  const [user, group, payment] = [users.get(buyer), groups.get(seller), paymentIntents.get(paymentIntent)]
  if (!user || !group || !payment) return
  const itemList = purchaseRequests.map(({ product, quantity }) => `${quantity} × ${products.get(product)?.name}`).join(', ')
  const name = group.profile.full_name
  const path = subscription ? `/g/${group._id}?showSubscription=true` : orderPath(_id)
  notifyUser(user, group, `You have bought ${escapeMarkdown(itemList)}: **${escapeMarkdown(name)}**.`, path)
  const start = formatStart(group.eventOverviewDetails)
  const event = start ? `${name}, ${start}` : name
  emailUser(
    user,
    subscription ? mailText`Your membership: ${name}` : mailText`Your ticket: ${name}`,
    mailText`Hello ${user.profile.full_name},

Thank you for your purchase.

${event}
${itemList}: $${formatDollars(payment.amount)}

${isGuest(user) ? "This link opens your account, where you will find it. Please don't share the link:" : 'You will find it here:'}
${loginLink(path, user)}`,
  )
}

/** A membership ends after an unpaid month. This warning leaves the member time to pay with another card. */
export function warnOfFailedPayment({ customer, account, amount, current_period_end }: SubscriptionRecord) {
  const [user, group] = [users.get(customers.get(customer)?.user), groups.get(merchants.get(account)?.group)]
  if (!user || !group) return
  const name = group.profile.full_name
  const lastDay = new Date(current_period_end * 1000).toLocaleDateString('en', { dateStyle: 'long' })
  const path = `/g/${group._id}?showSubscription=true`
  notifyUser(
    user,
    group,
    `Your card was declined for this month's payment for **${escapeMarkdown(name)}**. Unless you choose another one, your membership ends on ${lastDay}.`,
    path,
  )
  emailUser(
    user,
    mailText`Your membership ends soon: ${name}`,
    mailText`Hello ${user.profile.full_name},

Your card was declined for this month's payment of $${formatDollars(amount)} for ${name}. Unless you choose another card, your membership ends on ${lastDay}.

${isGuest(user) ? 'This link opens your account, where you can choose one:' : 'You can choose one here:'}
${loginLink(path, user)}`,
  )
}

/** Tells a subscriber that they won't be charged again, because the group is now free or deleted, or because an admin has removed them. */
export function notifyOfEndedSubscription(
  { customer, account, current_period_end }: SubscriptionRecord,
  reason: 'free' | 'deleted' | 'removed',
) {
  const [user, group] = [users.get(customers.get(customer)?.user), groups.get(merchants.get(account)?.group)]
  if (!user || !group) return
  const name = group.profile.full_name
  const lastDay = new Date(current_period_end * 1000).toLocaleDateString('en', { dateStyle: 'long' })
  const end = `subscription ends on ${lastDay} without another payment.`
  const title = `**${escapeMarkdown(name)}**`
  const change = { free: 'is now free. You stay a member, and your', deleted: 'was deleted. Your', removed: undefined }[reason]
  const body = change ? `${title} ${change} ${end}` : `You are no longer a member of ${title}. Your ${end}`
  notifyUser(user, group, body, reason === 'free' ? `/g/${group._id}` : '/u/profile?tab=purchases')
  emailUser(
    user,
    mailText`Your subscription ends: ${name}`,
    change
      ? mailText`Hello ${user.profile.full_name},

${name} ${change} ${end}`
      : mailText`Hello ${user.profile.full_name},

You are no longer a member of ${name}. Your ${end}`,
  )
}

/** People removed from a group can't pass on their tickets to it. They and the admins are told which tickets are affected. */
export function notifyOfLostTickets(actor: UserRecord, group: GroupRecord, owner: UserRecord) {
  const transferable = tickets.list({ group: group._id, owner: owner._id }).filter(({ transferToken }) => transferToken)
  if (transferable.length === 0) return
  const productIds = [...new Set(transferable.map(({ product }) => product))]
  const ticketList = productIds
    .map((id) => `${transferable.filter(({ product }) => product === id).length} × ${products.get(id)?.name}`)
    .join(', ')
  const name = group.profile.full_name
  const body = `You are no longer a member of **${escapeMarkdown(name)}**, and your tickets can't be passed on: ${escapeMarkdown(ticketList)}.`
  notifyUser(owner, group, body, '/u/profile?tab=purchases')
  const admins = memberships.list({ group: group._id, standing: 'admin' }).map(({ user }) => user)
  for (const admin of users.getAll([...new Set([actor._id, ...admins])]))
    notifyUser(
      admin,
      group,
      `**${escapeMarkdown(owner.profile.full_name)}** can no longer pass on tickets to **${escapeMarkdown(name)}**: ${escapeMarkdown(ticketList)}.`,
      `/g/${group._id}`,
    )
  emailUser(
    owner,
    mailText`Your tickets: ${name}`,
    mailText`Hello ${owner.profile.full_name},

You are no longer a member of ${name}, and these tickets can't be passed on to anybody:
${ticketList}

${actor.profile.full_name} can tell you more, including what happens to your money:
${loginLink(`/u/${actor._id}`, owner)}`,
  )
}

/**
 * Tells ticket holders by email that their event is cancelled, and also buyers who have passed on their tickets: the money is theirs. Not
 * everybody checks their notifications before leaving for an event.
 */
export function sendCancellation(actor: UserRecord, group: GroupRecord) {
  const { eventOverviewDetails: event, profile } = group
  const isOver = event && (spanOf(event)?.end ?? Number.POSITIVE_INFINITY) < Date.now()
  if (isOver) return
  const holders = new Set(tickets.list({ group: group._id }).flatMap(({ owner, purchaser }) => [owner, purchaser]))
  for (const holder of users.getAll([...holders])) {
    if (holder._id === actor._id) continue
    emailUser(
      holder,
      mailText`Cancelled: ${profile.full_name}`,
      mailText`Hello ${holder.profile.full_name},

${profile.full_name} has been cancelled. Your ticket is no longer valid.

${actor.profile.full_name} can tell you more, including what happens to your money:
${loginLink(`/u/${actor._id}`, holder)}`,
    )
  }
}

import type { ClaimTicketInput, TicketClaimLinkInput, TicketClaimLinkResult } from 'qv-core/graphql/generated/schemaTypes'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { sendRateLimitedMail } from '../account/emails'
import { ensure, UserError } from '../errors'
import { ensureNotGuest, ensureNotHero } from '../group/joining'
import { setStanding } from '../group/standing'
import { escapeMarkdown } from '../input/plainText'
import { rateLimits } from '../limits/rateLimits'
import { linkTo, mailText } from '../mail/sendMail'
import { deliver } from '../notification/notify'
import { canContact, canFindGroup, guardianOf, isRemovedFrom, needsApproval } from '../permissions'
import { groups, isSuspended, memberships, pairId, type UserRecord, users } from '../store/records'
import { admitWithTicket } from './fulfilment'
import { orders, type TicketRecord, tickets } from './order'
import { products } from './product'
import { saleStatusOf } from './saleStatus'

/**
 * The ticket, if it can be claimed. People who were removed from the group can't pass on their tickets, or they could return with a second
 * account. The same goes for suspended people in a closed group. Their tickets to an open one stay valid for the friends who have the link.
 */
export function findClaimableTicket(id: string, token: string | null): TicketRecord | undefined {
  const ticket = tickets.get(id)
  const [group, owner] = [groups.get(ticket?.group), users.get(ticket?.owner)]
  const hasToken = ticket?.transferToken && ticket.transferToken === token
  const isBarred = group && owner && ((isSuspended(owner) && needsApproval(group)) || isRemovedFrom(owner, group))
  return hasToken && group && !isBarred ? ticket : undefined
}

/** Sends one person a link to claim the ticket, by notification to a member or by email to anybody else. */
function sendTicketOffer(
  user: UserRecord,
  { productInstanceId, transferToken, userId, email }: TicketClaimLinkInput,
  host: string | null | undefined,
) {
  const ticket = findClaimableTicket(productInstanceId, transferToken)
  ensure(ticket?.owner === user._id, 'Ticket has already been claimed!')
  const path = `/claim-ticket/${ticket._id}/${transferToken}`
  const [sender, event] = [user.profile.full_name, groups.get(ticket.group)?.profile.full_name]
  if (userId) {
    const person = users.get(userId)
    ensure(person && canContact(user, person), "You can't contact this person.")
    const body = `**${escapeMarkdown(sender)}** has a ticket to **${escapeMarkdown(event)}** for you.`
    deliver(userId, 'notifyGroupsOfTarget', user, { target: { collection: 'GROUP', id: ticket.group }, body, link: path })
  } else {
    ensure(email && EMAIL_REGEX.test(email), 'This is not an email address.')
    const name = products.get(ticket.product)?.name
    rateLimits.emailsToOne.consume(ticket._id)
    sendRateLimitedMail(
      user,
      email,
      mailText`A ticket to ${{ userText: event, safeText: 'an event' }}`,
      mailText`${{ userText: sender, safeText: 'Somebody' }} has a ticket for you${{ userText: `: ${name}, ${event}`, safeText: '' }}.

Open this link to claim it:
${linkTo(path, host)}`,
    )
  }
}

export function offerTicket(user: UserRecord, entry: TicketClaimLinkInput, host: string | null | undefined): TicketClaimLinkResult {
  try {
    sendTicketOffer(user, entry, host)
    return { status: 'fulfilled', value: entry.productInstanceId }
  } catch (error) {
    if (error instanceof UserError) return { status: 'rejected', value: entry.productInstanceId, reason: error.message }
    throw error
  }
}

export function claimTicket(user: UserRecord, { ticketId, transferToken }: ClaimTicketInput): TicketRecord {
  const ticket = findClaimableTicket(ticketId, transferToken)
  ensure(ticket, 'This ticket has already been claimed.')
  ensure(ticket.owner !== user._id, 'This ticket is already yours.')
  if (ticket.owner !== guardianOf(user)) ensureNotHero(user)
  ensureNotGuest(user)
  ensure(!isRemovedFrom(user, groups.get(ticket.group)!), 'Please ask the hosts whether you can come back.')
  const claimed = tickets.update(ticket._id, { owner: user._id, transferToken: null })
  admitWithTicket(user, ticket.group)
  leaveAfterLastTicket(ticket)
  return claimed
}

/**
 * Claims the ticket for which somebody signed up. If another person has claimed it meanwhile, the new user keeps the account and is
 * notified.
 */
export function claimAtSignup(user: UserRecord, ticket: ClaimTicketInput) {
  if (findClaimableTicket(ticket.ticketId, ticket.transferToken)) return claimTicket(user, ticket)
  const group = groups.get(tickets.get(ticket.ticketId)?.group)
  const body = `This ticket has already been claimed: **${escapeMarkdown(group?.profile.full_name ?? 'an event')}**.`
  deliver(user._id, 'notifyGroupsOfTarget', null, { body, link: group && canFindGroup(user, group) ? `/g/${group._id}` : '/home' })
}

/**
 * Members who joined with a ticket leave the group when they pass on their last ticket. They may then buy another one, but in a closed group
 * only if an admin has approved them. Otherwise, they would return as approved members.
 */
function leaveAfterLastTicket({ owner, group: groupId, order }: TicketRecord) {
  const previousOwner = users.get(owner)
  const group = groups.get(groupId)
  const membership = memberships.get(pairId(groupId, owner))
  if (!previousOwner || !group || membership?.standing !== 'member') return
  const { isSelling, hasPurchase } = saleStatusOf(previousOwner, group)
  if (hasPurchase || !isSelling) return
  const joinedBeforeBuying = membership.since < (orders.get(order)?.updated ?? 0)
  if (joinedBeforeBuying) return
  setStanding(group, owner, undefined)
  if (needsApproval(group) && !membership.walkedIn) setStanding(group, owner, 'invited', 'member')
}

import type { ClaimTicketInput, TicketClaimLinkInput, TicketClaimLinkResult } from 'qv-core/graphql/generated/schemaTypes'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { send } from '../account/letters'
import { brakes } from '../brake'
import { demandNoHero } from '../group/joining'
import { isInside, setStanding } from '../group/standing'
import { deliver } from '../notification/notify'
import { letter, linkTo } from '../outbox'
import { quoted } from '../plainText'
import { groups, memberships, pair, type UserRecord, users } from '../records'
import { demand, Refusal } from '../refusal'
import { findsGroup, isPutOut, needsApproval, reaches } from '../rights'
import { admit } from './fulfilment'
import { orders, type TicketRecord, tickets } from './order'
import { products } from './product'
import { saleOf } from './sale'

/** The ticket, if the token still opens it, and there is something to which it lets in: nobody who was put out, with a second account. */
export function openTicket(id: string, token: string | null): TicketRecord | undefined {
  const ticket = tickets.get(id)
  const group = groups.get(ticket?.group)
  const isOpen = ticket?.transferToken && ticket.transferToken === token
  return isOpen && group && !isPutOut(users.get(ticket.owner), group) ? ticket : undefined
}

/** Tells one person how to claim a ticket: a member in his notifications, anybody else by mail. */
function offer(
  user: UserRecord,
  { productInstanceId, transferToken, userId, email }: TicketClaimLinkInput,
  host: string | null | undefined,
) {
  const ticket = openTicket(productInstanceId, transferToken)
  demand(ticket?.owner === user._id, 'This ticket has already been claimed.')
  const path = `/claim-ticket/${ticket._id}/${transferToken}`
  const [giver, event] = [user.profile.full_name, groups.get(ticket.group)?.profile.full_name]
  if (userId) {
    const person = users.get(userId)
    demand(person && reaches(user, person), "This person can't be reached.")
    const body = `**${quoted(giver)}** has a ticket to **${quoted(event)}** for you.`
    deliver(userId, 'notifyGroupsOfTarget', user, { target: { collection: 'GROUP', id: ticket.group }, body, link: path })
  } else {
    demand(email && EMAIL_REGEX.test(email), 'This is not an email address.')
    const name = products.get(ticket.product)?.name
    brakes.lettersToOne.take(ticket._id)
    send(
      user,
      email,
      letter`A ticket to ${{ theirs: event, ours: 'an event' }}`,
      letter`${{ theirs: giver, ours: 'Somebody' }} has a ticket for you${{ theirs: `: ${name}, ${event}`, ours: '' }}.

With this link it becomes yours:
${linkTo(path, host)}`,
    )
  }
}

export function offerTicket(user: UserRecord, entry: TicketClaimLinkInput, host: string | null | undefined): TicketClaimLinkResult {
  try {
    offer(user, entry, host)
    return { status: 'fulfilled', value: entry.productInstanceId }
  } catch (error) {
    if (error instanceof Refusal) return { status: 'rejected', value: entry.productInstanceId, reason: error.message }
    throw error
  }
}

export function claimTicket(user: UserRecord, { ticketId, transferToken }: ClaimTicketInput): TicketRecord {
  const ticket = openTicket(ticketId, transferToken)
  demand(ticket, 'This ticket has already been claimed.')
  demand(ticket.owner !== user._id, 'This ticket is yours already.')
  if (ticket.owner !== user.guardian) demandNoHero(user)
  demand(!isPutOut(user, groups.get(ticket.group)!), 'Please ask the hosts whether you can come back.')
  const claimed = tickets.update(ticket._id, { owner: user._id, transferToken: null })
  const place = pair(ticket.group, user._id)
  const before = memberships.get(place)
  admit(ticket.group, user)
  // The hosts have let in who bought it, and with him his children.
  const isKnown = isInside(before?.standing) || before?.invitedAs || ticket.owner === user.guardian
  if (!isKnown) memberships.update(place, { walkedIn: true })
  leaveWithout(ticket)
  return claimed
}

/** When somebody else was quicker, the new account stays, and its owner learns why he has no ticket. */
export function claimAtSignup(user: UserRecord, wanted: ClaimTicketInput) {
  if (openTicket(wanted.ticketId, wanted.transferToken)) return claimTicket(user, wanted)
  const group = groups.get(tickets.get(wanted.ticketId)?.group)
  const body = `This ticket has already been claimed: **${quoted(group?.profile.full_name ?? 'an event')}**.`
  deliver(user._id, 'notifyGroupsOfTarget', null, { body, link: group && findsGroup(user, group) ? `/g/${group._id}` : '/home' })
}

/** Who came in by a ticket and has given his last one away is out again, and may buy another. */
function leaveWithout({ owner, group: groupId, order }: TicketRecord) {
  const giver = users.get(owner)
  const group = groups.get(groupId)
  const membership = memberships.get(pair(groupId, owner))
  if (!giver || !group || membership?.standing !== 'member') return
  const { sells, owns } = saleOf(giver, group)
  if (owns || !sells) return
  const wasThereBefore = membership.since < (orders.get(order)?.updated ?? 0)
  if (wasThereBefore) return
  setStanding(group, owner, undefined)
  if (needsApproval(group)) setStanding(group, owner, 'invited', 'member')
}

import { loginLink } from '../account/emails'
import { visibleActor } from '../card/author'
import { cardHref } from '../card/card'
import { subtree } from '../card/tree'
import { tickets } from '../commerce/order'
import { guestsOfCard, hasEnded, sessionOf } from '../event/eventLists'
import { formatStart, locationOf } from '../event/sessions'
import { escapeMarkdown } from '../input/plainText'
import { mailText } from '../mail/sendMail'
import { deliver } from '../notification/notify'
import { canViewCard, withVisibleEvent } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { type CardRecord, cards, type GroupRecord, groups, memberships, type UserRecord, users } from '../store/records'

// Notifies the guests of an event card or event group when its date or place changes, and when it is cancelled.

type Event = CardRecord | GroupRecord

const isCard = (event: Event): event is CardRecord => 'url' in event
const nameOf = (event: Event) => (isCard(event) ? event.title : event.profile.full_name)
const isUpcomingEvent = (event: Event) => (isCard(event) ? event.type : event.subtype) === 'event' && !hasEnded(event)

const guestsOf = (event: Event) =>
  isCard(event)
    ? guestsOfCard(event)
    : memberships.list({ group: event._id, standing: ['admin', 'member', 'interested'] }).map(({ user }) => user)

/** "Saturday, January 16, 2027 at 3:00 PM UTC, Village hall, Mill Lane 1" */
function describeTimeAndPlace(event: Event) {
  const session = sessionOf(event)
  if (!session) return ''
  const { type, venue } = session.eventLocationSettings ?? {}
  const place = type === 'virtual' ? ['online'] : [venue?.name, locationOf(session)?.formatted_address]
  return [formatStart(session), ...place].filter(Boolean).join(', ')
}

const notifyOfMove = defineJob('eventMoved', ({ actorId, before }: { actorId: string; before: Event }, guestId) => {
  const [actor, guest] = [users.get(actorId), users.get(guestId)]
  const event = isCard(before) ? cards.get(before._id) : groups.get(before._id)
  if (!actor || !guest || !event || (isCard(event) && !canViewCard(guest, event))) return
  // People who are only interested can't see where a closed event takes place.
  const [previous, current] = [before, event].map((each) => describeTimeAndPlace(isCard(each) ? each : withVisibleEvent(guest, each)))
  if (!previous || !current || previous === current) return
  const name = nameOf(event)
  const link = isCard(event) ? cardHref(event) : `/g/${event._id}`
  const notice = {
    target: { collection: isCard(event) ? 'CONTENT_CARD' : 'GROUP', id: event._id } as const,
    body: `**${escapeMarkdown(name)}** has a new date or place: ${escapeMarkdown(current)}.`,
    link,
  }
  const mail = {
    subject: mailText`New date or place: ${name}`,
    text: mailText`Hello ${guest.profile.full_name},

${name} has a new date or place:
${current}

Can you still come? You can change your answer here:
${loginLink(link, guest)}`,
  }
  deliver(guestId, 'notifyGroupsOfTarget', isCard(event) ? visibleActor(event, actor) : actor, notice, mail, actor)
})

export function notifyGuestsOfMove({ _id: actorId }: UserRecord, before: Event, after: Event) {
  if (!isUpcomingEvent(after) || describeTimeAndPlace(before) === describeTimeAndPlace(after)) return
  notifyOfMove(
    { actorId, before },
    guestsOf(after).filter((guest) => guest !== actorId),
  )
}

const cancellationEmail = (name: string | null | undefined, actor: UserRecord | null, guest: UserRecord) => ({
  subject: mailText`Called off: ${name}`,
  text: mailText`Hello ${guest.profile.full_name},

${{ userText: actor?.profile.full_name, safeText: 'The organiser' }} has called off ${name}.`,
})

interface Cancellation {
  actorId: string
  isAnonymous: boolean
  name: string | null | undefined
}

const notifyOfCancellation = defineJob('eventCancelled', ({ actorId, isAnonymous, name }: Cancellation, guestId) => {
  const [actor, guest] = [users.get(actorId), users.get(guestId)]
  if (!actor || !guest) return
  const visibleOrganizer = isAnonymous ? null : actor
  const notice = { body: `**${escapeMarkdown(name)}** has been called off.`, link: '/events' }
  deliver(guestId, 'notifyGroupsOfTarget', visibleOrganizer, notice, cancellationEmail(name, visibleOrganizer, guest), actor)
})

/**
 * Notifies the guests of an event, or of all events in a channel. Call it before the card is deleted, because the guests' responses are
 * deleted with it.
 */
export function notifyGuestsOfCancellation(actor: UserRecord, card: CardRecord) {
  for (const event of subtree(card).filter(isUpcomingEvent))
    notifyOfCancellation(
      { actorId: actor._id, isAnonymous: visibleActor(event, actor) === null, name: event.title },
      guestsOf(event).filter((guest) => guest !== actor._id),
    )
}

/** The email to guests of an event group that was deleted. Ticket holders get a different email. */
export const groupCancellationEmail = (group: GroupRecord, actor: UserRecord, guest: UserRecord) =>
  isUpcomingEvent(group) && !tickets.first({ group: group._id, owner: guest._id })
    ? cancellationEmail(nameOf(group), actor, guest)
    : undefined

import type { TicketFragment } from 'qv-core/graphql/user/generated/fragments'

/** What a ticket lets somebody in to. */
export function eventOf(ticket: Pick<TicketFragment, 'product'> | null | undefined) {
  const reference = ticket?.product?.reference
  return reference?.__typename === 'Group' ? reference : undefined
}

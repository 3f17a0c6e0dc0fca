import type { TicketFragment } from 'qv-core/graphql/user/generated/fragments'

type TransferableTicket = Pick<TicketFragment, 'transferToken'> & {
  owner?: { _id: string } | null
  purchaser?: { _id: string } | null
}

export const TicketTransferState = {
  AllowTransfer: 'allow_transfer',
  DisableTransfer: 'disable_transfer',
  RemoveTransfer: 'remove_transfer',
} as const

/** Whether the user can transfer a ticket, has already transferred it, or has no such option. */
export function getTransferState({ transferToken, owner, purchaser }: TransferableTicket, userId: string | undefined) {
  if (!userId || purchaser?._id !== userId) return TicketTransferState.RemoveTransfer
  const isOwner = owner?._id === userId
  if (transferToken) return isOwner ? TicketTransferState.AllowTransfer : TicketTransferState.RemoveTransfer
  return isOwner ? TicketTransferState.RemoveTransfer : TicketTransferState.DisableTransfer
}

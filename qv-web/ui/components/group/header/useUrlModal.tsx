import { useEffect, useEffectEvent, useRef } from 'react'
import { matchPath, useLocation, useNavigate } from 'react-router'
import type { OpenedModal } from '../../../dsc/overlay/ModalStackProvider'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import type { Group } from '../group'
import { GroupMembers } from '../screens'
import { TicketCheckoutLoader } from './TicketCheckoutLoader'

/** Opens the modal that belongs to the path: the group's members, or the checkout for a ticket. */
export function useUrlModal(group: Group) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { newModal } = useModal()
  const opened = useRef<OpenedModal>(undefined)

  const openModalOfPath = useEffectEvent(() => {
    const home = pathname.startsWith('/dashboard') ? '/dashboard' : `/g/${group._id}`
    const onClose = () => navigate(home, { replace: true })
    const ticket = matchPath('/g/:groupId/tickets/:productId/:quantity', pathname)?.params
    if (pathname === `${home}/members`) opened.current = newModal(<GroupMembers group={group} />, { onClose }, CENTERED)
    else if (ticket) {
      const checkout = <TicketCheckoutLoader group={group} productId={ticket.productId ?? ''} quantity={Number(ticket.quantity)} />
      opened.current = newModal(checkout, { onClose, hideButton: true })
    } else opened.current?.close()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each path has its own modal
  useEffect(() => openModalOfPath(), [pathname])
}

import { useEffect, useEffectEvent, useRef } from 'react'
import { matchPath, useLocation, useNavigate } from 'react-router'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import type { Group } from '../group'
import { GroupMembers } from '../screens'
import { TicketCheckoutLoader } from './TicketCheckoutLoader'

/** Two addresses below a group's open something over it: its members, and the checkout for a ticket. */
export function useAddressModal(group: Group) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { newModal, closeAllModals } = useModal()
  const isOpen = useRef(false)

  const follow = useEffectEvent(() => {
    const home = pathname.startsWith('/dashboard') ? '/dashboard' : `/g/${group._id}`
    const onClose = () => {
      isOpen.current = false
      navigate(home, { replace: true })
    }
    const ticket = matchPath('/g/:groupId/tickets/:productId/:quantity', pathname)?.params
    if (pathname === `${home}/members`) newModal(<GroupMembers group={group} />, { onClose }, CENTERED)
    else if (ticket) {
      const { productId = '', quantity } = ticket
      newModal(<TicketCheckoutLoader group={group} productId={productId} quantity={Number(quantity)} />, { onClose, hideButton: true })
    } else {
      if (isOpen.current) closeAllModals()
      isOpen.current = false
      return
    }
    isOpen.current = true
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each address has its own
  useEffect(() => follow(), [pathname])
}

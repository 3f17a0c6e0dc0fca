import { getQueryParam } from 'qv-core/config/urls'
import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { Checkout } from '../../commerce/screens'
import type { Group } from '../group'

interface TicketCheckoutLoaderProps {
  group: Group
  productId: string
  quantity?: number
}

/** The checkout that a ticket's URL opens. */
export function TicketCheckoutLoader({ group, productId, quantity = 1 }: TicketCheckoutLoaderProps) {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()

  // After the checkout has closed, a reload must not open it again, so leave its URL. The checkout can close without notifying its
  // opener, so this runs on unmount.
  const leave = useEffectEvent(() => {
    if (pathname.startsWith(`/g/${group._id}/tickets/`)) navigate(`/g/${group._id}`, { replace: true })
  })
  useEffect(() => () => leave(), [])

  return <Checkout group={group} product={{ _id: productId }} quantity={quantity} couponCode={getQueryParam('code', search) ?? undefined} />
}

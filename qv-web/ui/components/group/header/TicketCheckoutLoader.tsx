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

/** The checkout to which a ticket's address leads. */
export function TicketCheckoutLoader({ group, productId, quantity = 1 }: TicketCheckoutLoaderProps) {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()

  // Its own buttons close it without a word to who has opened it. A reload would bring it back.
  const leave = useEffectEvent(() => {
    if (pathname.startsWith(`/g/${group._id}/tickets/`)) navigate(`/g/${group._id}`, { replace: true })
  })
  useEffect(() => () => leave(), [])

  return <Checkout group={group} product={{ _id: productId }} quantity={quantity} couponCode={getQueryParam('code', search) ?? undefined} />
}

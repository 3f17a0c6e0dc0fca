import { useGetProductByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { Checkout } from '../../commerce/screens'
import type { Group } from '../group'

interface TicketCheckoutLoaderProps {
  group: Group
  productId: string
  quantity?: number
}

/** The checkout to which a ticket's address leads. */
export function TicketCheckoutLoader({ group, productId, quantity = 1 }: TicketCheckoutLoaderProps) {
  const { data, loading } = useGetProductByIdQuery({ variables: { _id: productId }, fetchPolicy: 'no-cache' })
  if (loading) return <p className="group-notice">Loading...</p>
  return <Checkout group={group} product={data?.getProduct} quantity={quantity} />
}

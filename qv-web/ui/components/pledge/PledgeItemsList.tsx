import { useApolloClient } from '@apollo/client/react'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { isAliasItem } from '../card/contentCard'
import { PledgeCard } from './PledgeCard'
import type { PledgingCard } from './pledge'

/** What a card asks people to do again and again. */
export default function PledgeItemsList({ card }: { card: PledgingCard }) {
  const client = useApolloClient()
  const cardRefetch = () => client.query({ query: SingleCardByURL, variables: { url: card.url ?? '' }, fetchPolicy: 'network-only' })
  return (card.aliases ?? [])
    .filter(isAliasItem)
    .map(({ url, item }) => (
      <PledgeCard key={url} item={item} body={card.body} loggedInUserCanEdit={card.loggedInUserCanEdit} cardRefetch={cardRefetch} />
    ))
}

import { useApolloClient } from '@apollo/client/react'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import type { CardBodyProps } from '../card/cardKinds'
import { isAliasItem } from '../card/contentCard'
import { PledgeCard } from './PledgeCard'

/** What a card asks people to do again and again. */
export default function PledgeItemsList({ card }: Pick<CardBodyProps, 'card'>) {
  const client = useApolloClient()
  const cardRefetch = () => client.query({ query: SingleCardByURL, variables: { url: card.url ?? '' }, fetchPolicy: 'network-only' })
  return (card.aliases ?? [])
    .filter(isAliasItem)
    .map((alias) => (
      <PledgeCard key={alias.url} alias={alias} body={card.body} loggedInUserCanEdit={card.loggedInUserCanEdit} cardRefetch={cardRefetch} />
    ))
}

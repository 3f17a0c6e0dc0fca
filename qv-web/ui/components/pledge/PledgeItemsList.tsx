import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { isAliasItem } from '../card/contentCard'
import { PledgeCard } from './PledgeCard'
import { isPledgeReport, type PledgeAlias, type PledgingCard } from './pledge'
import { PledgeCardAdmin } from './screens'

/** The recurring tasks that a card asks for, or their statistics. */
export default function PledgeItemsList({ card }: { card: PledgingCard }) {
  const client = useApolloClient()
  const { currentUser } = useCurrentUser()
  const cardRefetch = () => client.query({ query: SingleCardByURL, variables: { url: card.url ?? '' }, fetchPolicy: 'network-only' })
  return (card.aliases ?? [])
    .filter(isAliasItem)
    .filter(({ item }) => item?.pledgeItems)
    .map((alias: PledgeAlias) =>
      isPledgeReport(alias) ? (
        <PledgeCardAdmin key={`${alias.url} numbers`} alias={alias} currentUser={currentUser} isEditor={card.loggedInUserCanEdit} />
      ) : (
        <PledgeCard
          key={alias.url}
          item={alias.item}
          body={alias.item?.body ?? card.body}
          loggedInUserCanEdit={card.loggedInUserCanEdit}
          cardRefetch={cardRefetch}
        />
      ),
    )
}

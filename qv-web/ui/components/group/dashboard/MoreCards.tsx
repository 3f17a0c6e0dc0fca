import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useApolloClient } from '@apollo/client/react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IncompletePrintNotice } from '../../generic/IncompletePrintNotice'
import { useAction } from '../../generic/useAction'

interface MoreCardsProps<Variables extends OperationVariables> {
  /** Loads the next page, which the cache appends to the page that came with the group. */
  query: TypedDocumentNode<unknown, Variables>
  variables: NoInfer<Variables>
  page: { hasMore: boolean; cursor?: string | null } | null | undefined
}

/** A button that loads more cards where the group's query includes only the first ones. */
export function MoreCards<Variables extends OperationVariables>({ query, variables, page }: MoreCardsProps<Variables>) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const [loadMore, { isRunning }] = useAction(() =>
    client.query({ query, variables: { ...variables, cursor: page?.cursor }, fetchPolicy: 'network-only' } as never),
  )
  if (!page?.hasMore) return null
  return (
    <>
      <IncompletePrintNotice />
      <Button variant="secondary" className="more-cards" loading={isRunning} onClick={loadMore}>
        {t('common:global.actions.feed.view_more', 'View more')}
      </Button>
    </>
  )
}

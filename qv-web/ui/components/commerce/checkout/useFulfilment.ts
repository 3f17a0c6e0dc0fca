import { useApolloClient } from '@apollo/client/react'
import { GetEventGroup, GetUserOrdersForGroup } from 'qv-core/graphql/user/generated/queries'
import { logger } from 'qv-core/services/logger'
import { sleep } from 'qv-core/utilities/timers'
import { useEffect, useState } from 'react'

const log = logger('commerce/useFulfilment')
const MAX_FAILURES = 5

/** The queries to refetch after a purchase or a change to a subscription. */
export const OWNERSHIP_QUERIES = ['GroupDashboard', 'CurrentUserSimple']

/** Polls until the server has processed a paid order, then refetches the group. */
export function useFulfilment(orderId: string, groupId: string, isGuest: boolean) {
  const client = useApolloClient()
  const [state, setState] = useState<'waiting' | 'unreachable' | 'complete'>('waiting')

  useEffect(() => {
    let isMounted = true
    async function isFulfilled() {
      // Guests can't query their order. Don't wait for it, as the payment has already been confirmed.
      if (isGuest) return true
      const { data } = await client.query({ query: GetUserOrdersForGroup, variables: { groupId }, fetchPolicy: 'network-only' })
      return data?.getOrdersForUserForGroup?.some(({ _id }) => _id === orderId)
    }
    async function poll() {
      for (let failures = 0; isMounted; await sleep(1000)) {
        try {
          if (await isFulfilled()) break
          failures = 0
        } catch {
          failures += 1
        }
        if (isMounted) setState(failures < MAX_FAILURES ? 'waiting' : 'unreachable')
      }
      if (!isMounted) return
      await client.query({ query: GetEventGroup, variables: { _id: groupId }, fetchPolicy: 'network-only' }).catch(log.error)
      if (isMounted) setState('complete')
      if (!isGuest) await client.refetchQueries({ include: OWNERSHIP_QUERIES }).catch(log.error)
    }
    poll()
    return () => {
      isMounted = false
    }
  }, [client, isGuest, orderId, groupId])
  return state
}

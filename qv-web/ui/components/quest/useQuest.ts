import { useCurrentUser } from 'qv-core/client/currentUser'
import { useStartOrResumeQuestMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestForLoggedInUserByRainbowRoadUrlQuery } from 'qv-core/graphql/quest/generated/queries'
import { logger } from 'qv-core/services/logger'
import { useEffect, useMemo } from 'react'
import { buildQuestState, type QuestState } from './questState'

const log = logger('useQuest')

/** The current user's quest on a road, begun with the first visit: false while it is on its way, null when there is none. */
export function useQuest(url: string): QuestState | false | null {
  const { currentUser } = useCurrentUser()
  const { data, error, refetch } = useQuestForLoggedInUserByRainbowRoadUrlQuery({
    variables: { url },
    skip: !url || !currentUser,
    fetchPolicy: 'cache-and-network',
    nextFetchPolicy: 'cache-first',
  })
  const [startQuest, start] = useStartOrResumeQuestMutation()
  const quest = data?.getQuestForLoggedInUserByRainbowRoadUrl

  const isMissing = quest === null
  useEffect(() => {
    if (!isMissing) return
    startQuest({ variables: { url } })
      .then(() => refetch())
      .catch((error) => log.warn('The quest could not be started', error))
  }, [isMissing, url, startQuest, refetch])

  const state = useMemo(() => quest && buildQuestState(quest), [quest])
  if (state) return state
  return (error && !data) || start.error ? null : false
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useStartOrResumeQuestMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestForLoggedInUserByRainbowRoadUrlQuery } from 'qv-core/graphql/quest/generated/queries'
import { useEffect, useEffectEvent, useMemo } from 'react'
import { buildQuestState, type QuestState } from './questState'

/** Loads the current user's quest on a road. The first visit starts the quest. */
export function useQuestLoading(url: string) {
  const { currentUser } = useCurrentUser()
  const { data, error, refetch } = useQuestForLoggedInUserByRainbowRoadUrlQuery({ variables: { url }, skip: !url || !currentUser })
  const [startQuest, start] = useStartOrResumeQuestMutation()
  const quest = data?.getQuestForLoggedInUserByRainbowRoadUrl

  const isMissing = quest === null
  const startAndLoad = () => startQuest({ variables: { url } }).then(() => refetch())
  // Nothing to catch: `start.error` has the error.
  const startOnce = useEffectEvent(() => startAndLoad().catch(() => undefined))
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each road
  useEffect(() => {
    if (isMissing) startOnce()
  }, [isMissing, url])

  return {
    quest: useMemo(() => (quest && buildQuestState(quest)) || undefined, [quest]),
    error: isMissing ? start.error : data ? undefined : error,
    retry: isMissing ? startAndLoad : refetch,
  }
}

/** The current user's quest on a road, or false until it has loaded. */
export const useQuest = (url: string): QuestState | false => useQuestLoading(url).quest ?? false

import { useCompleteQuestCurrentNodeMutation, useCompleteQuestMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { playChime } from 'qv-core/services/chime'
import { useWallet } from '../wallet/useWallet'
import { getNextNode, getPreNodesEnd } from './questProgress'

/** Brings a quest forward. Without a quest nothing happens: courses and surveys are also taken for themselves. */
export function useQuestProgress(questId: string) {
  const { data, refetch } = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId })
  /** Whoever is faster than the network loses no stop. */
  const load = async () => data?.getQuestById ?? (questId ? (await refetch()).data?.getQuestById : undefined)
  const [reachNode] = useCompleteQuestCurrentNodeMutation()
  const [completeQuest] = useCompleteQuestMutation()
  const { issueSkyforgeVc } = useWallet()

  /** Completes the stop that leads to `url`, or the open one, and with the last stop the quest. */
  async function completeNode(url?: string) {
    const quest = await load()
    if (!quest) return
    const { node, isAhead, isLast } = getNextNode(quest, url)
    if (isAhead) {
      await reachNode({ variables: { questId, node } })
      playChime()
    }
    if (!isLast) return
    await completeQuest({ variables: { questId } })
    await issueSkyforgeVc()
  }

  /** After a course the way lies open up to what comes after the creations. */
  async function completeAllPreNodes() {
    const node = getPreNodesEnd(await load())
    if (node !== undefined) await reachNode({ variables: { questId, node } })
  }

  return { completeNode, completeAllPreNodes }
}

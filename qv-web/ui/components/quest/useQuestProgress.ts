import { useCompleteQuestCurrentNodeMutation, useCompleteQuestMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { playChime } from 'qv-core/services/chime'
import { useWallet } from '../wallet/useWallet'
import { getNextNode, getPreNodesEnd } from './questProgress'

/** Brings a quest forward. Without a quest nothing happens: courses and surveys are also taken for themselves. */
export function useQuestProgress(questId: string) {
  const quest = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId }).data?.getQuestById
  const [reachNode] = useCompleteQuestCurrentNodeMutation()
  const [completeQuest] = useCompleteQuestMutation()
  const { issueSkyforgeVc } = useWallet()

  /** Completes the stop that leads to `url`, or the open one, and with the last stop the quest. */
  async function completeNode(url?: string) {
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
    const node = getPreNodesEnd(quest)
    if (node !== undefined) await reachNode({ variables: { questId, node } })
  }

  return { completeNode, completeAllPreNodes }
}

import { useCompleteQuestCurrentNodeMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { playChime } from 'qv-core/services/chime'
import { useWallet } from '../wallet/useWallet'
import { getNextNode } from './questProgress'

/** Brings a quest forward. Without a quest nothing happens: surveys are also taken for themselves. */
export function useQuestProgress(questId: string) {
  const { data, refetch } = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId })
  /** Whoever is faster than the network loses no stop. */
  const load = async () => data?.getQuestById ?? (questId ? (await refetch()).data?.getQuestById : undefined)
  const [reachNode] = useCompleteQuestCurrentNodeMutation()
  const { issueSkyforgeVc } = useWallet()

  /** Completes the stop that leads to `url`, or the open one. The server knows whether the quest has ended with it. */
  async function completeNode(url?: string) {
    const quest = await load()
    const node = quest && getNextNode(quest, url)
    if (!node) return
    const { data } = await reachNode({ variables: { questId, node } })
    playChime()
    if (data?.completeQuestCurrentNode?.isComplete) await issueSkyforgeVc()
  }

  return { completeNode }
}

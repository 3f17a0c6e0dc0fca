import { useCompleteQuestCurrentNodeMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { playChime } from 'qv-core/services/chime'
import { useWallet } from '../wallet/useWallet'
import { isNodeDone } from './questState'

/** Brings a quest forward. Without a quest nothing happens: surveys are also taken for themselves. */
export function useQuestProgress(questId: string) {
  const { data, refetch } = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId })
  /** Whoever is faster than the network loses no stop. */
  const load = async () => data?.getQuestById ?? (questId ? (await refetch()).data?.getQuestById : undefined)
  const [completeStop] = useCompleteQuestCurrentNodeMutation()
  const { issueSkyforgeVc } = useWallet()

  /** Completes the stop that leads to `url`. The server knows where it lies by now, and whether the quest has ended with it. */
  async function completeNode(url: string) {
    const quest = await load()
    if (!quest || isNodeDone(url, quest)) return
    const { data } = await completeStop({ variables: { questId, url } })
    playChime()
    if (data?.completeQuestCurrentNode?.isComplete) await issueSkyforgeVc()
  }

  return { completeNode }
}

import { useCompleteQuestCurrentNodeMutation } from 'qv-core/graphql/quest/generated/mutations'
import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { playChime } from 'qv-core/services/chime'
import { useWallet } from '../wallet/useWallet'
import { isNodeDone } from './questState'

/** Updates the progress of a quest. Without a quest it does nothing, because surveys can also be taken on their own. */
export function useQuestProgress(questId: string) {
  const { data, refetch } = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId })
  /** Waits until the quest has loaded. Otherwise, a stop that is completed before then wouldn't count. */
  const load = async () => data?.getQuestById ?? (questId ? (await refetch()).data?.getQuestById : undefined)
  const [completeStop] = useCompleteQuestCurrentNodeMutation()
  const { issueSkyforgeVc } = useWallet()

  /** Completes the stop that leads to `url`. The server finds the stop's position, and decides whether the quest is now complete. */
  async function completeNode(url: string) {
    const quest = await load()
    if (!quest || isNodeDone(url, quest)) return
    const { data } = await completeStop({ variables: { questId, url } })
    playChime()
    if (data?.completeQuestCurrentNode?.isComplete) await issueSkyforgeVc()
  }

  return { completeNode }
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddPledgeMutation } from 'qv-core/graphql/card/generated/mutations'
import type { AddPledgeInput } from 'qv-core/graphql/generated/schemaTypes'
import { useAction } from '../generic/useAction'
import type { CardWithTasks, Pledge } from './pledge'

/** A task, and the card that stores its reports. */
export interface ReportedTask {
  card: Pick<CardWithTasks, '_id' | 'whitelabelVerbage'>
  pledge: Pledge
  /** Refetches the counts. */
  cardRefetch(): Promise<unknown>
}

/** Reports that the user has done a task. Calls `onDone` when the report is saved. */
export function usePledgeReport({ card, pledge }: Pick<ReportedTask, 'card' | 'pledge'>, onDone?: () => void) {
  const { currentUser } = useCurrentUser()
  const [addPledge] = useAddPledgeMutation({ refetchQueries: ['GetTaskHistory'] })
  return useAction(async (proof: Pick<AddPledgeInput, 'supplement' | 'verifier'> = {}) => {
    await addPledge({ variables: { input: { url: card._id, pledgeId: pledge._id, group: currentUser?.activeGroup?._id, ...proof } } })
    onDone?.()
  })
}

import { useCurrentUser } from 'qv-core/client/currentUser'
import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useWorkflow } from '../workflow/useWorkflow'

/** The current user's checklist for one record. */
export function useGroupWorkflow(subjectId?: string, subjectType?: Collection, workflowId?: string) {
  const { currentUser } = useCurrentUser()
  const isReady = currentUser && subjectId && subjectType && workflowId
  const { query, ...workflow } = useWorkflow(isReady ? { subjectId, subjectType, workflowId } : undefined)
  return {
    getWorkFlowData: query.data,
    getWorkflowLoading: query.loading,
    getWorkflowErr: query.error,
    workflowNetworkStatus: query.networkStatus,
    refetchWorkflow: query.refetch,
    setWorkflow: workflow.setWorkflow,
    addWorkflowStateItems: workflow.addWorkflowStateItems,
    updateWorkFlowState: workflow.updateWorkflowState,
  }
}

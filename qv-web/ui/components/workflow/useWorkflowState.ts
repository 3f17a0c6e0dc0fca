import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useWorkflow, type WorkflowSubject } from './useWorkflow'

/** A workflow whose record is chosen later: nothing is loaded before `fetchWorkflow`. */
export function useWorkflowState() {
  const [subject, setSubject] = useState<WorkflowSubject>()
  const { query, ...workflow } = useWorkflow(subject)
  return {
    ...workflow,
    workflowData: query.data,
    getWorkflowLoading: query.loading,
    async fetchWorkflow(subjectId: string, subjectType: Collection, workflowId: string) {
      setSubject({ subjectId, subjectType, workflowId })
    },
  }
}

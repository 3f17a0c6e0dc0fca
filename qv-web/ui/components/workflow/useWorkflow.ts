import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useSetWorkflowStateMutation } from 'qv-core/graphql/workflow/generated/mutations'
import { useGetWorkflowStateQuery } from 'qv-core/graphql/workflow/generated/queries'
import { useRef } from 'react'

/** Something to tick off. The hook knows no more of it than its id. */
export interface WorkflowItem {
  id: string
  [member: string]: unknown
}

export interface WorkflowSubject {
  subjectId: string
  subjectType: Collection
  workflowId: string
}

type Saved = WorkflowSubject & { state: WorkflowItem[] }

/** How far a named workflow has come for one record, and how to change that. Nothing happens without a subject. */
export function useWorkflow(subject: WorkflowSubject | undefined) {
  const query = useGetWorkflowStateQuery({
    variables: subject!,
    skip: !subject,
  })
  const [saveState] = useSetWorkflowStateMutation()
  // A save sends the whole list: the next change builds on what was sent, and is sent after it.
  const sent = useRef<Saved>(undefined)
  const saving = useRef<Promise<unknown>>(Promise.resolve())

  /** Fulfilled when the list has been sent, or could not be. */
  function setWorkflow(input: Saved) {
    sent.current = input
    saving.current = saving.current
      .then(() => saveState({ variables: { input: { ...input } } }))
      .catch(() => undefined)
      .then(() => {
        if (sent.current === input) sent.current = undefined
      })
    return saving.current
  }

  function change(edit: (items: WorkflowItem[]) => WorkflowItem[] | undefined) {
    const underway = sent.current?.subjectId === subject?.subjectId ? sent.current : undefined
    const items = underway?.state ?? (query.data?.getWorkflowState?.state as WorkflowItem[] | null | undefined)
    const state = subject && items && edit(items)
    if (state) setWorkflow({ ...subject, state })
  }

  return {
    query,
    setWorkflow,
    addWorkflowStateItems: (added: WorkflowItem | WorkflowItem[]) => change((items) => items.concat(added)),
    /** With the creation type "CHAPTER" a missing item is added as a finished chapter. */
    updateWorkflowState: (id: string, key: string, value: unknown, creationType: string | false = false) =>
      change((items) => {
        const index = items.findIndex((item) => item.id === id)
        if (index >= 0) return items.with(index, { ...items[index], [key]: value })
        return creationType === 'CHAPTER' ? [...items, { type: 'CHAPTER', complete: true, id }] : undefined
      }),
    deleteWorkflowStateItem: (id: string) => change((items) => items.filter((item) => item.id !== id)),
  }
}

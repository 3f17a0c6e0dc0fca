import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useSetWorkflowStateMutation } from 'qv-core/graphql/workflow/generated/mutations'
import { useGetWorkflowStateQuery } from 'qv-core/graphql/workflow/generated/queries'
import { useRef } from 'react'

/** A checklist item. The hook only needs its id. */
export interface WorkflowItem {
  id: string
  [key: string]: unknown
}

export interface WorkflowSubject {
  subjectId: string
  subjectType: Collection
  workflowId: string
}

type Saved = WorkflowSubject & { state: WorkflowItem[] }

/** The progress of a named workflow for one record, and functions to change it. Without a subject nothing happens. */
export function useWorkflow(subject: WorkflowSubject | undefined) {
  const query = useGetWorkflowStateQuery({
    variables: subject!,
    skip: !subject,
  })
  const [saveState] = useSetWorkflowStateMutation()
  // A save sends the whole list. The next change therefore builds on the list sent last, and is sent after it.
  const lastSent = useRef<Saved>(undefined)
  const saving = useRef<Promise<unknown>>(Promise.resolve())

  /** Saves the checklist. Resolves even if that fails. */
  function setWorkflow(input: Saved) {
    lastSent.current = input
    saving.current = saving.current
      .then(() => saveState({ variables: { input: { ...input } } }))
      .catch(() => undefined)
      .then(() => {
        if (lastSent.current === input) lastSent.current = undefined
      })
    return saving.current
  }

  function change(edit: (items: WorkflowItem[]) => WorkflowItem[] | undefined) {
    const pending = lastSent.current?.subjectId === subject?.subjectId ? lastSent.current : undefined
    const items = pending?.state ?? (query.data?.getWorkflowState?.state as WorkflowItem[] | null | undefined)
    const state = subject && items && edit(items)
    if (state) setWorkflow({ ...subject, state })
  }

  return {
    query,
    setWorkflow,
    addWorkflowStateItems: (added: WorkflowItem | WorkflowItem[]) => change((items) => items.concat(added)),
    /** Sets one field of an item. If there is no such item and `creationType` is "CHAPTER", a finished chapter is added. */
    updateWorkflowState: (id: string, key: string, value: unknown, creationType: string | false = false) =>
      change((items) => {
        const index = items.findIndex((item) => item.id === id)
        if (index >= 0) return items.with(index, { ...items[index], [key]: value })
        return creationType === 'CHAPTER' ? [...items, { type: 'CHAPTER', complete: true, id }] : undefined
      }),
    deleteWorkflowStateItem: (id: string) => change((items) => items.filter((item) => item.id !== id)),
  }
}

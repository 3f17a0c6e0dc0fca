// @vitest-environment happy-dom
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { act, renderHook, waitFor } from '@testing-library/react'
import { delay, of } from 'rxjs'
import { expect, test } from 'vitest'
import type { WorkflowItem } from './useWorkflow'
import { useWorkflowState } from './useWorkflowState'

const chapter = (id: string, complete = false) => ({ type: 'CHAPTER', complete, id })

/** Runs the hook with a server that stores the last list it received. */
function open(stored: WorkflowItem[]) {
  const saved: WorkflowItem[][] = []
  const link = new ApolloLink(({ operationName, variables }) => {
    if (operationName === 'SetWorkflowState') {
      stored = variables.input.state
      saved.push(stored)
    }
    const record = {
      __typename: 'WorkflowState',
      _id: 'w',
      subject: null,
      workflowId: 'grow-group',
      state: stored,
      createdAt: '',
      updatedAt: '',
    }
    return of({ data: { getWorkflowState: record, setWorkflowState: record } }).pipe(delay(5))
  })
  const client = new ApolloClient({ link, cache: new InMemoryCache() })
  const wrapper = ({ children }: { children: React.ReactNode }) => <ApolloProvider client={client}>{children}</ApolloProvider>
  const { result } = renderHook(() => useWorkflowState(), { wrapper })
  return { saved, workflow: () => result.current }
}

test('changes made to a checklist in quick succession are all saved, in order', async () => {
  const { saved, workflow } = open([chapter('a'), chapter('b')])
  act(() => workflow().updateWorkflowState('a', 'complete', true))
  expect(saved).toEqual([])

  act(() => void workflow().fetchWorkflow('g', 'GROUP', 'grow-group'))
  await waitFor(() => expect(workflow().workflowData).toBeDefined())
  act(() => {
    workflow().updateWorkflowState('a', 'complete', true)
    workflow().updateWorkflowState('new', 'complete', true)
    workflow().updateWorkflowState('new', 'complete', true, 'CHAPTER')
    workflow().deleteWorkflowStateItem('b')
  })
  await waitFor(() => expect(saved).toHaveLength(3))
  expect(saved.at(-1)).toEqual([chapter('a', true), chapter('new', true)])
})

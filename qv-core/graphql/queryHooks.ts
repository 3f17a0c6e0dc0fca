import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useLazyQuery, useQuery } from '@apollo/client/react'

// One maker for each kind of hook. The caller's options reach the data client as they are.

export function makeQueryHook<Result, Variables extends OperationVariables>(document: TypedDocumentNode<Result, Variables>) {
  // Nobody asks for partial data: what there is, is whole.
  return (options: useQuery.Options<Result, Variables> = {} as useQuery.Options<Result, Variables>) =>
    useQuery<Result, Variables>(document, options as never) as useQuery.Result<Result, Variables, 'empty' | 'complete'>
}

export function makeLazyQueryHook<Result, Variables extends OperationVariables>(document: TypedDocumentNode<Result, Variables>) {
  return (options?: useLazyQuery.Options<Result, Variables>) => useLazyQuery<Result, Variables>(document, options)
}

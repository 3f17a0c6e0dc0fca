import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useLazyQuery, useQuery } from '@apollo/client/react'

// Factories for the generated hooks.

export function makeQueryHook<Result, Variables extends OperationVariables>(document: TypedDocumentNode<Result, Variables>) {
  // The result is never partial, because `returnPartialData` isn't used.
  return (options: useQuery.Options<Result, Variables> = {} as useQuery.Options<Result, Variables>) =>
    useQuery<Result, Variables>(document, options as never) as useQuery.Result<Result, Variables, 'empty' | 'complete'>
}

export function makeLazyQueryHook<Result, Variables extends OperationVariables>(document: TypedDocumentNode<Result, Variables>) {
  return (options?: useLazyQuery.Options<Result, Variables>) => useLazyQuery<Result, Variables>(document, options)
}

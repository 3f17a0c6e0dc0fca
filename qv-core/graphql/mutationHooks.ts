import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useMutation } from '@apollo/client/react'

export function makeMutationHook<Result, Variables extends OperationVariables>(document: TypedDocumentNode<Result, Variables>) {
  return (options?: useMutation.Options<Result, Variables>) => useMutation<Result, Variables>(document, options)
}

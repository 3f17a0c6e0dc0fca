import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useSubscription } from '@apollo/client/react'

export function makeSubscriptionHook<Result, Variables extends OperationVariables>(document: TypedDocumentNode<Result, Variables>) {
  return (options: useSubscription.Options<Result, Variables> = {} as useSubscription.Options<Result, Variables>) =>
    useSubscription<Result, Variables>(document, options as never)
}

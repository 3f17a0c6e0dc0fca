import { ApolloLink } from '@apollo/client'

let save: ApolloLink.RequestHandler | undefined

/** Sets the handler for mutations with a `before` variable. Its code is loaded after the first render. */
export function setEditSaver(handler: ApolloLink.RequestHandler) {
  save = handler
  return () => {
    save = undefined
  }
}

export const editLink = new ApolloLink((operation, forward) =>
  operation.variables.before && save ? save(operation, forward) : forward(operation),
)

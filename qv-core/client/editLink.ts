import { ApolloLink } from '@apollo/client'

let save: ApolloLink.RequestHandler | undefined

/** Says how changes of a record are saved that tell what it was before. The code for that comes after the first picture. */
export function setEditSaver(handler: ApolloLink.RequestHandler) {
  save = handler
  return () => {
    save = undefined
  }
}

export const editLink = new ApolloLink((operation, forward) =>
  operation.variables.before && save ? save(operation, forward) : forward(operation),
)

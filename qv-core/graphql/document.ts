import type { TypedDocumentNode } from '@apollo/client'
import { type DefinitionNode, type DocumentNode, Kind } from 'graphql'

/**
 * Creates a document from its definition and the fragments it uses. Parsing waits for the first use, because a module imports many
 * documents and sends few of them. Fragments are passed as a function, because they may be defined later or in a module with a circular
 * import.
 */
export function makeDocument<Result, Variables = Record<string, never>>(
  definition: string,
  fragments: () => DocumentNode[] = () => [],
): TypedDocumentNode<Result, Variables> {
  let definitions: DefinitionNode[] | undefined
  return {
    kind: Kind.DOCUMENT,
    get definitions() {
      definitions ??= [...new Set<DefinitionNode>([JSON.parse(definition), ...fragments().flatMap((fragment) => fragment.definitions)])]
      return definitions
    },
  } as TypedDocumentNode<Result, Variables>
}

/** Directives on an operation in its .graphql file. `scripts/generateGraphql.mjs` explains them. */
type Mark = 'idempotent' | 'background' | 'noRefetch'

/** Creates an operation with the hash of its text, by which the server identifies it. */
export const makeOperation = <Result, Variables>(hash: string, definition: string, fragments?: () => DocumentNode[], mark?: Mark) =>
  Object.assign(makeDocument<Result, Variables>(definition, fragments), { hash, mark })

export const isMarked = (document: DocumentNode & { mark?: Mark }, mark: Mark) => document.mark === mark

import type { TypedDocumentNode } from '@apollo/client'
import { type DefinitionNode, type DocumentNode, Kind } from 'graphql'

/**
 * A document with the definitions of every fragment it spreads, each written once.
 * Reading waits for the first use: a screen's module brings many documents and sends few.
 * So do the fragments, which may stand further down or in a module that needs this one.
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

/** What an operation says of itself in its .graphql file. `scripts/generateGraphql.mjs` tells what each mark means. */
type Mark = 'idempotent' | 'background' | 'noRefetch'

/** An operation that knows the hash of its whole text, under which the server keeps it. */
export const makeOperation = <Result, Variables>(hash: string, definition: string, fragments?: () => DocumentNode[], mark?: Mark) =>
  Object.assign(makeDocument<Result, Variables>(definition, fragments), { hash, mark })

export const isMarked = (document: DocumentNode & { mark?: Mark }, mark: Mark) => document.mark === mark

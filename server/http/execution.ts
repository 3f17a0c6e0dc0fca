import { createHash } from 'node:crypto'
import {
  type ASTVisitor,
  type DocumentNode,
  type ExecutionArgs,
  type ExecutionResult,
  execute,
  GraphQLError,
  type GraphQLSchema,
  getOperationAST,
  Kind,
  NoSchemaIntrospectionCustomRule,
  parse,
  type SelectionSetNode,
  specifiedRules,
  type ValidationContext,
  validate,
} from 'graphql'
import type { Context } from '../api/context'
import { UserError } from '../errors'
import { hasReasonableSize } from '../limits/inputSize'
import { logError } from '../log'
import { TOO_LARGE } from '../store/readTimeout'

/** The client's longest document has 2,100 tokens. Validation time grows with the square of the length. */
const MAX_TOKENS = 5000
const MAX_DEPTH = 30
const MAX_FIELDS = 20_000
const MAX_MUTATIONS = 20
/** Size of all cached documents, in characters. The client's own have 1.3 million. */
const MAX_CACHED_LENGTH = 3_000_000

// Introspection queries can grow without limit, and the schema is public anyway.
const rules = [...specifiedRules, NoSchemaIntrospectionCustomRule]

interface Size {
  /** Top-level fields. In a mutation, each one makes a change of its own. */
  top: number
  fields: number
  depth: number
}

/** A validation rule that limits the size of an operation. Fragments count wherever they are used. */
function limitSize(context: ValidationContext): ASTVisitor {
  const sizes = new Map<string, Size>()
  const measure = (selection: SelectionSetNode | undefined, outerFragments: string[]): Size => {
    let top = 0
    let fields = 0
    let depth = 0
    for (const node of selection?.selections ?? []) {
      let inner = { top: 0, fields: 0, depth: 0 }
      if (node.kind === Kind.FRAGMENT_SPREAD) {
        const name = node.name.value
        if (outerFragments.includes(name)) continue
        inner = sizes.get(name) ?? measure(context.getFragment(name)?.selectionSet, [...outerFragments, name])
        sizes.set(name, inner)
      } else inner = measure(node.selectionSet, outerFragments)
      const isField = node.kind === Kind.FIELD ? 1 : 0
      top += isField || inner.top
      fields += isField + inner.fields
      depth = Math.max(depth, isField + inner.depth)
    }
    return { top, fields, depth }
  }
  return {
    OperationDefinition(node) {
      const { top, fields, depth } = measure(node.selectionSet, [])
      const hasTooManyMutations = node.operation === 'mutation' && top > MAX_MUTATIONS
      if (depth > MAX_DEPTH || fields > MAX_FIELDS || hasTooManyMutations)
        context.reportError(new GraphQLError('The query is too large.', { nodes: node }))
    },
  }
}

/** Only user errors and mistakes in the request reach the client. All others are logged and replaced. */
export function withoutInternals(result: ExecutionResult, { document, operationName, contextValue }: ExecutionArgs): ExecutionResult {
  const operation = getOperationAST(document, operationName)
  // The changes of a mutation are committed already. So if its result is too large or too slow, it is sent without the last fields.
  if (operation?.operation !== 'mutation' && (contextValue as Context).budget.isSpent) return { errors: [new GraphQLError(TOO_LARGE)] }
  if (!result.errors) return result
  const errors = result.errors.map((error) => {
    const cause = error.originalError
    // An error without a path is about the request itself.
    if (!cause || !error.path || cause instanceof UserError) return error
    logError(`${operation?.name?.value.slice(0, 100) ?? operation?.operation} ${error.path.join('.')}`, cause)
    return new GraphQLError('Something went wrong.', { nodes: error.nodes, path: error.path })
  })
  return { ...result, errors }
}

const hashOf = (query: string) => createHash('sha256').update(query).digest('hex')

interface CachedDocument {
  document: DocumentNode
  query: string
}

export class QueryExecutor {
  private readonly documents = new Map<string, CachedDocument>()
  private cachedLength = 0

  constructor(readonly schema: GraphQLSchema) {}

  async execute(request: Record<string, unknown>, context: Context): Promise<ExecutionResult> {
    const found = this.find(request)
    return 'errors' in found ? found : this.run(found.document, request, context)
  }

  /** The text of the document, if it only contains queries. Then a reader thread can run it. */
  queryForReader(request: Record<string, unknown>): string | undefined {
    const found = this.find(request)
    // Very deeply nested variables can't be sent to a reader thread.
    if ('errors' in found || !hasReasonableSize([request.variables, request.operationName])) return undefined
    const { document, query } = found
    return document.definitions.every((each) => each.kind !== Kind.OPERATION_DEFINITION || each.operation === 'query') ? query : undefined
  }

  /** Documents are cached, so clients can send just the hash from the second time on (persisted queries). */
  private find({ query, extensions }: Record<string, unknown>): CachedDocument | { errors: readonly GraphQLError[] } {
    const persisted = (extensions as { persistedQuery?: { sha256Hash?: unknown } } | undefined)?.persistedQuery
    const hash = persisted?.sha256Hash
    if (typeof query !== 'string') {
      const cached = typeof hash === 'string' ? this.fromCache(hash) : undefined
      if (cached) return cached
      const notFound = new GraphQLError('PersistedQueryNotFound', { extensions: { code: 'PERSISTED_QUERY_NOT_FOUND' } })
      return { errors: [persisted ? notFound : new GraphQLError('The request has no query.')] }
    }
    if (persisted && hash !== hashOf(query)) return { errors: [new GraphQLError('The hash does not belong to the query.')] }
    const document = this.readDocument(query)
    return Array.isArray(document) ? { errors: document } : { document: document as DocumentNode, query }
  }

  /** The validated document, or its errors. */
  readDocument(query: string): DocumentNode | readonly GraphQLError[] {
    const key = hashOf(query)
    const cached = this.fromCache(key)
    if (cached) return cached.document
    const document = this.parse(query)
    if (!Array.isArray(document)) this.addToCache(key, document as DocumentNode, query)
    return document
  }

  /** Returns a cached document and moves it to the end: the documents at the start are dropped first. */
  private fromCache(key: string): CachedDocument | undefined {
    const cached = this.documents.get(key)
    if (!cached) return undefined
    this.documents.delete(key)
    this.documents.set(key, cached)
    return cached
  }

  private addToCache(key: string, document: DocumentNode, query: string) {
    this.documents.set(key, { document, query })
    this.cachedLength += query.length
    for (const [oldest, { query: removed }] of this.documents) {
      if (this.cachedLength <= MAX_CACHED_LENGTH) return
      this.documents.delete(oldest)
      this.cachedLength -= removed.length
    }
  }

  private parse(query: string): DocumentNode | readonly GraphQLError[] {
    try {
      const document = parse(query, { noLocation: true, maxTokens: MAX_TOKENS })
      // Check the size first: the other rules are slow on very large documents.
      const tooLarge = validate(this.schema, document, [limitSize])
      const errors = tooLarge.length > 0 ? tooLarge : validate(this.schema, document, rules, { maxErrors: 5 })
      return errors.length > 0 ? errors : document
    } catch (error) {
      // Other errors are stack overflows.
      return [error instanceof GraphQLError ? error : new GraphQLError('The query is nested too deeply.')]
    }
  }

  private async run(document: DocumentNode, { variables, operationName }: Record<string, unknown>, context: Context) {
    const operations = document.definitions.filter((definition) => definition.kind === Kind.OPERATION_DEFINITION)
    if (operations.some((operation) => operation.operation === 'subscription'))
      return { errors: [new GraphQLError('Subscriptions need a WebSocket connection.')] }
    if (!hasReasonableSize(variables))
      return { errors: [new GraphQLError('The request contains too many values. Please send fewer at once.')] }
    const executionArgs: ExecutionArgs = {
      schema: this.schema,
      document,
      variableValues: typeof variables === 'object' ? (variables as Record<string, unknown> | null) : undefined,
      operationName: typeof operationName === 'string' ? operationName : undefined,
      contextValue: context,
    }
    return withoutInternals(await execute(executionArgs), executionArgs)
  }
}

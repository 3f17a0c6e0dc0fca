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
import type { Context } from '../context'
import { logError } from '../log'
import { Refusal } from '../refusal'
import { isBounded } from '../textSizes'

/** The client's longest question has 2,100. To check one takes four times as long when it is twice as long. */
const MAX_TOKENS = 5000
const MAX_DEPTH = 30
const MAX_FIELDS = 20_000
const MAX_CHANGES = 20
/** Letters of all documents that are known by their hash. The client's own have 1.3 million. */
const KEPT = 3_000_000

// Questions about the schema multiply without a limit, and everybody has its files.
const rules = [...specifiedRules, NoSchemaIntrospectionCustomRule]

interface Size {
  /** The fields at the top: of a change, what it does. */
  top: number
  fields: number
  depth: number
}

/** A question may neither nest nor widen without end; what a fragment brings counts at each place that spreads it. */
function boundedSize(context: ValidationContext): ASTVisitor {
  const sizes = new Map<string, Size>()
  const measure = (selection: SelectionSetNode | undefined, within: string[]): Size => {
    let top = 0
    let fields = 0
    let depth = 0
    for (const node of selection?.selections ?? []) {
      let inner = { top: 0, fields: 0, depth: 0 }
      if (node.kind === Kind.FRAGMENT_SPREAD) {
        const name = node.name.value
        if (within.includes(name)) continue
        const known = sizes.get(name)
        inner = known ?? measure(context.getFragment(name)?.selectionSet, [...within, name])
        sizes.set(name, inner)
      } else inner = measure(node.selectionSet, within)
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
      const hasManyChanges = node.operation === 'mutation' && top > MAX_CHANGES
      if (depth > MAX_DEPTH || fields > MAX_FIELDS || hasManyChanges)
        context.reportError(new GraphQLError('The query is too large.', { nodes: node }))
    },
  }
}

/** The answer as the person who asked may read it. Of errors: refusals and mistakes in the question, nothing of our inside. */
export function readable(result: ExecutionResult, { document, operationName, contextValue }: ExecutionArgs): ExecutionResult {
  if ((contextValue as Context).budget.isSpent) return { errors: [new GraphQLError('This request asks for too much at once.')] }
  if (!result.errors) return result
  const errors = result.errors.map((error) => {
    const cause = error.originalError
    // Without a path it is about the question itself, its variables included.
    if (!cause || !error.path || cause instanceof Refusal) return error
    logError(`${getOperationAST(document, operationName)?.name?.value.slice(0, 100)} ${error.path.join('.')}`, cause)
    return new GraphQLError('Something went wrong.', { nodes: error.nodes, path: error.path })
  })
  return { ...result, errors }
}

const hashOf = (query: string) => createHash('sha256').update(query).digest('hex')

interface Known {
  document: DocumentNode
  query: string
}

export class Execution {
  private readonly documents = new Map<string, Known>()
  private kept = 0

  constructor(readonly schema: GraphQLSchema) {}

  async answer(request: Record<string, unknown>, context: Context): Promise<ExecutionResult> {
    const found = this.find(request)
    return 'errors' in found ? found : this.run(found.document, request, context)
  }

  /** The text of a request that changes nothing and listens to nothing. */
  questionIn(request: Record<string, unknown>): string | undefined {
    const found = this.find(request)
    // What is nested without end can't even be handed on.
    if ('errors' in found || !isBounded([request.variables, request.operationName])) return undefined
    const { document, query } = found
    return document.definitions.every((each) => each.kind !== Kind.OPERATION_DEFINITION || each.operation === 'query') ? query : undefined
  }

  /** What a request asks, or what is wrong with it. A document that came once is known by its hash from then on. */
  private find({ query, extensions }: Record<string, unknown>): Known | { errors: readonly GraphQLError[] } {
    const persisted = (extensions as { persistedQuery?: { sha256Hash?: unknown } } | undefined)?.persistedQuery
    const hash = persisted?.sha256Hash
    if (typeof query !== 'string') {
      const known = typeof hash === 'string' ? this.recall(hash) : undefined
      if (known) return known
      const isLeftOut = new GraphQLError('PersistedQueryNotFound', { extensions: { code: 'PERSISTED_QUERY_NOT_FOUND' } })
      return { errors: [persisted ? isLeftOut : new GraphQLError('The request has no query.')] }
    }
    if (persisted && hash !== hashOf(query)) return { errors: [new GraphQLError('The hash does not belong to the query.')] }
    const document = this.read(query)
    return Array.isArray(document) ? { errors: document } : { document: document as DocumentNode, query }
  }

  /** The checked document, or what is wrong with it. */
  read(query: string): DocumentNode | readonly GraphQLError[] {
    const key = hashOf(query)
    const known = this.recall(key)
    if (known) return known.document
    const document = this.parse(query)
    if (!Array.isArray(document)) this.keep(key, document as DocumentNode, query)
    return document
  }

  /** A document that is used moves to the end of those that are forgotten one day. */
  private recall(key: string): Known | undefined {
    const known = this.documents.get(key)
    if (!known) return undefined
    this.documents.delete(key)
    this.documents.set(key, known)
    return known
  }

  private keep(key: string, document: DocumentNode, query: string) {
    this.documents.set(key, { document, query })
    this.kept += query.length
    for (const [old, { query: freed }] of this.documents) {
      if (this.kept <= KEPT) return
      this.documents.delete(old)
      this.kept -= freed.length
    }
  }

  private parse(query: string): DocumentNode | readonly GraphQLError[] {
    try {
      const document = parse(query, { noLocation: true, maxTokens: MAX_TOKENS })
      // First the size: the other rules take long over a question that is made to be long.
      const tooLarge = validate(this.schema, document, [boundedSize])
      const errors = tooLarge.length > 0 ? tooLarge : validate(this.schema, document, rules, { maxErrors: 5 })
      return errors.length > 0 ? errors : document
    } catch (error) {
      return [error as GraphQLError]
    }
  }

  private async run(document: DocumentNode, { variables, operationName }: Record<string, unknown>, context: Context) {
    const operations = document.definitions.filter((definition) => definition.kind === Kind.OPERATION_DEFINITION)
    if (operations.some((operation) => operation.operation === 'subscription'))
      return { errors: [new GraphQLError('A subscription needs a socket.')] }
    if (!isBounded(variables)) return { errors: [new GraphQLError('These are too many things at once. Please send fewer.')] }
    const asked: ExecutionArgs = {
      schema: this.schema,
      document,
      variableValues: typeof variables === 'object' ? (variables as Record<string, unknown> | null) : undefined,
      operationName: typeof operationName === 'string' ? operationName : undefined,
      contextValue: context,
    }
    return readable(await execute(asked), asked)
  }
}

import {
  buildASTSchema,
  concatAST,
  defaultFieldResolver,
  GraphQLError,
  type GraphQLField,
  type GraphQLObjectType,
  GraphQLScalarType,
  type GraphQLSchema,
  getNamedType,
  isAbstractType,
  isIntrospectionType,
  isLeafType,
  isNonNullType,
  isObjectType,
  parse,
} from 'graphql'
import { ensure } from '../errors'
import { ensureSafeLinks } from '../input/safeUrl'
import { ensureInputSize } from '../limits/inputSize'
import { limitMutation } from '../limits/mutationLimits'
import type { QueryBudget } from '../limits/queryBudget'
import { filterHiddenPeople } from '../permissions/filterHiddenPeople'
import { workTime } from '../scheduling/workClock'
import { transaction } from '../store/database'
import { ReadTimeout, TOO_LARGE, withReadTimeout } from '../store/readTimeout'
import { type Context, GUARDED_TYPES, isWithoutTransaction } from './context'
import { resolvers } from './resolvers'

// The schema files are bundled into the server.
const files = import.meta.glob<string>('../../qv-core/graphql/schema/*.graphql', { query: '?raw', import: 'default', eager: true })

/** Lists are sorted by date, so an invalid one would break them for everybody. An empty text means no date yet. */
function parseDate(value: unknown) {
  if (typeof value === 'string' && (value === '' || (/^\d{4}-/.test(value) && !Number.isNaN(Date.parse(value))))) return value
  throw new GraphQLError('A date must be in ISO format.')
}

/** The estimated cost of serializing a result, in ms. */
const TIME_PER_FIELD = 0.003
const TIME_PER_CHARACTER = 0.0001

const lengthOf = (value: unknown) => (typeof value === 'string' ? value : value instanceof Object ? JSON.stringify(value) : '').length

/** Nested lists multiply, so each field is charged to the query budget. When that is spent, the remaining fields stay empty. */
function limitField(field: GraphQLField<unknown, Context>, isMutation: boolean) {
  const { resolve } = field
  const isText = isLeafType(getNamedType(field.type))
  // Fields such as `_id` are resolved even when the budget is spent: a missing one would invalidate the whole list.
  const isRequired = isNonNullType(field.type) && isText
  const chargeResult = (context: Context, budget: QueryBudget, value: unknown) => {
    const length = isText ? lengthOf(value) : 0
    budget.spend(TIME_PER_FIELD + length * TIME_PER_CHARACTER, length)
    return !isText && Array.isArray(value) ? context.inBatches(value) : value
  }

  if (!resolve || resolve === defaultFieldResolver)
    field.resolve = (source, args, context, info) => {
      const budget = context.budget.budgetFor(info.path)
      if (budget.isSpent && !isRequired) return undefined
      return chargeResult(context, budget, defaultFieldResolver(source, args, context, info))
    }
  else
    field.resolve = (source, args, context, info) => {
      const budget = context.budget.budgetFor(info.path)
      if (isMutation) ensure(!budget.isSpent, TOO_LARGE)
      else if (budget.isSpent && !isRequired) return undefined
      const start = workTime()
      try {
        if (field.args.length > 0) ensureInputSize(args, info.fieldName, isMutation)
        if (isMutation) ensureSafeLinks(args)
        const run = () => resolve(source, args, context, info)
        const value = isMutation ? limitMutation(info.fieldName, context.viewer, args, run) : withReadTimeout(Math.max(budget.time, 1), run)
        return chargeResult(context, budget, value)
      } catch (error) {
        // A list entry that takes too long stays empty, and so does a part of a mutation's result. The rest is still returned.
        const canBeEmpty = budget !== context.budget || info.operation.operation === 'mutation'
        if (canBeEmpty && error instanceof ReadTimeout) return undefined
        throw error
      } finally {
        // A mutation may take as long as it needs: a change that was made must not be reported as failed.
        if (!isMutation) budget.spend(workTime() - start)
      }
    }
}

export function buildApiSchema(): GraphQLSchema {
  const schema = buildASTSchema(concatAST(Object.values(files).map((text) => parse(text))))
  const { parseValue, parseLiteral } = new GraphQLScalarType({ name: 'Date', parseValue: parseDate })
  Object.assign(schema.getType('Date')!, { parseValue, parseLiteral })
  for (const part of resolvers) {
    for (const [typeName, fields] of Object.entries(part)) {
      const type = schema.getType(typeName)
      if (!isObjectType(type)) throw new Error(`The schema has no type ${typeName}`)
      for (const [fieldName, resolver] of Object.entries(fields)) {
        const field = type.getFields()[fieldName]
        if (!field) throw new Error(`${typeName} has no field ${fieldName}`)
        if (field.resolve) throw new Error(`${typeName}.${fieldName} has two resolvers`)
        if (typeof resolver !== 'function') {
          // These arguments are compared with every event, so their size matters.
          field.subscribe = (payload, args, context) => {
            ensureInputSize(args, fieldName, false)
            return resolver.subscribe(payload as never, args as never, context)
          }
          field.resolve = async (payload, args, context) => {
            await context.waitForTurn()
            return resolver.resolve(payload as never, args as never, context)
          }
        } else if (typeName === 'Mutation' && !isWithoutTransaction(resolver))
          field.resolve = (...request) => transaction(() => resolver(...(request as Parameters<typeof resolver>)))
        else field.resolve = resolver as never
      }
    }
  }
  const unresolved = [...GUARDED_TYPES, 'Query', 'Mutation', 'Subscription'].flatMap((typeName) => {
    const fields = Object.values((schema.getType(typeName) as GraphQLObjectType).getFields())
    return fields.filter(({ resolve }) => !resolve).map(({ name }) => `${typeName}.${name}`)
  })
  if (unresolved.length > 0) throw new Error(`There is no resolver for ${unresolved.join(', ')}`)
  filterHiddenPeople(schema)
  for (const type of Object.values(schema.getTypeMap())) {
    // Records of an abstract type carry their `__typename`.
    if (isAbstractType(type)) type.resolveType = (value: { __typename?: string }) => value.__typename
    // The `type` field of a page is the name of its type.
    if (isObjectType(type) && type.getInterfaces().some(({ name }) => name === 'Pagination'))
      type.getFields().type!.resolve = () => type.name
    if (isObjectType(type) && !isIntrospectionType(type))
      for (const field of Object.values(type.getFields())) limitField(field, type === schema.getMutationType())
  }
  for (const type of [schema.getQueryType()!, schema.getMutationType()!])
    for (const field of Object.values(type.getFields())) {
      const resolve = field.resolve!
      field.resolve = (source, args, context, info) => context.resolveRootField(() => resolve(source, args, context, info))
    }
  return schema
}

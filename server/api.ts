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
import type { Budget } from './budget'
import { type Context, GUARDED, isInSteps } from './context'
import { countChange } from './howOften'
import { leaveOutStrangers } from './leaveOutStrangers'
import { resolvers } from './resolvers'
import { demandHarmless } from './safeAddress'
import { transaction } from './store/database'
import { readFor, TimeIsUp } from './store/readingTime'
import { demandSizes } from './textSizes'
import { workNow } from './workClock'

// The schema's files become part of the server when it is built.
const files = import.meta.glob<string>('../qv-core/graphql/schema/*.graphql', { query: '?raw', import: 'default', eager: true })

/** Lists are ordered by dates, so that one which is none would harm others. An empty text is no date yet. */
function readDate(value: unknown) {
  if (typeof value === 'string' && (value === '' || (/^\d{4}-/.test(value) && !Number.isNaN(Date.parse(value))))) return value
  throw new GraphQLError('A date must be an ISO text.')
}

/** What it takes to write an answer, in milliseconds. */
const TIME_OF_FIELD = 0.003
const TIME_OF_LETTER = 0.0001

const lettersOf = (value: unknown) => (typeof value === 'string' ? value : value instanceof Object ? JSON.stringify(value) : '').length

/** Lists within lists multiply: a field takes its time from what the answer may still take, and stays empty when that is used up. */
function measure(field: GraphQLField<unknown, Context>, isChange: boolean) {
  const { resolve } = field
  const isText = isLeafType(getNamedType(field.type))
  // Without its id an entry would take the whole list along.
  const isNeeded = isNonNullType(field.type) && isText
  const handOut = (context: Context, budget: Budget, value: unknown) => {
    const letters = isText ? lettersOf(value) : 0
    budget.spend(TIME_OF_FIELD + letters * TIME_OF_LETTER, letters)
    return !isText && Array.isArray(value) ? context.inPieces(value) : value
  }

  if (!resolve || resolve === defaultFieldResolver)
    field.resolve = (source, args, context, info) => {
      const budget = context.budget.at(info.path)
      if (budget.isSpent && !isNeeded) return undefined
      return handOut(context, budget, defaultFieldResolver(source, args, context, info))
    }
  else
    field.resolve = (source, args, context, info) => {
      const budget = context.budget.at(info.path)
      if (budget.isSpent && !isNeeded) return undefined
      const start = workNow()
      try {
        if (field.args.length > 0) demandSizes(args, info.fieldName, isChange)
        if (isChange) demandHarmless(args)
        const answer = () => resolve(source, args, context, info)
        const change = () => countChange(info.fieldName, context.viewer, args, answer)
        return handOut(context, budget, isChange ? change() : readFor(Math.max(budget.time, 1), answer))
      } catch (error) {
        // One entry that takes too long stays empty, and the others are there.
        if (budget !== context.budget && error instanceof TimeIsUp) return undefined
        throw error
      } finally {
        // A change may take as long as it needs: what is done must not be called refused.
        if (!isChange) budget.spend(workNow() - start)
      }
    }
}

export function buildApi(): GraphQLSchema {
  const schema = buildASTSchema(concatAST(Object.values(files).map((text) => parse(text))))
  const { parseValue, parseLiteral } = new GraphQLScalarType({ name: 'Date', parseValue: readDate })
  Object.assign(schema.getType('Date')!, { parseValue, parseLiteral })
  for (const part of resolvers) {
    for (const [typeName, fields] of Object.entries(part)) {
      const type = schema.getType(typeName)
      if (!isObjectType(type)) throw new Error(`The schema has no type ${typeName}`)
      for (const [fieldName, resolver] of Object.entries(fields)) {
        const field = type.getFields()[fieldName]
        if (!field) throw new Error(`${typeName} has no field ${fieldName}`)
        if (field.resolve) throw new Error(`${typeName}.${fieldName} is answered twice`)
        if (typeof resolver !== 'function') {
          // Each event is compared with what a listener has named.
          field.subscribe = (payload, args, context) => {
            demandSizes(args, fieldName, false)
            return resolver.subscribe(payload as never, args as never, context)
          }
          field.resolve = async (payload, args, context) => {
            await context.takeTurn()
            return resolver.resolve(payload as never, args as never, context)
          }
        } else if (typeName === 'Mutation' && !isInSteps(resolver))
          field.resolve = (...request) => transaction(() => resolver(...(request as Parameters<typeof resolver>)))
        else field.resolve = resolver as never
      }
    }
  }
  const unanswered = [...GUARDED, 'Query', 'Mutation', 'Subscription'].flatMap((typeName) => {
    const fields = Object.values((schema.getType(typeName) as GraphQLObjectType).getFields())
    return fields.filter(({ resolve }) => !resolve).map(({ name }) => `${typeName}.${name}`)
  })
  if (unanswered.length > 0) throw new Error(`There is no resolver for ${unanswered.join(', ')}`)
  leaveOutStrangers(schema)
  for (const type of Object.values(schema.getTypeMap())) {
    // A record that stands for one of several types says which.
    if (isAbstractType(type)) type.resolveType = (value: { __typename?: string }) => value.__typename
    // A page says its own.
    if (isObjectType(type) && type.getInterfaces().some(({ name }) => name === 'Pagination'))
      type.getFields().type!.resolve = () => type.name
    if (isObjectType(type) && !isIntrospectionType(type))
      for (const field of Object.values(type.getFields())) measure(field, type === schema.getMutationType())
  }
  for (const field of Object.values(schema.getQueryType()!.getFields())) {
    const resolve = field.resolve!
    field.resolve = (source, args, context, info) => context.part(() => resolve(source, args, context, info))
  }
  return schema
}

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
  isObjectType,
  parse,
} from 'graphql'
import { type Context, GUARDED, isInSteps, type Resolvers } from './context'
import { resolvers } from './resolvers'
import { demandHarmless } from './safeAddress'
import { transaction } from './store/database'
import { readFor } from './store/readingTime'
import { demandSizes } from './textSizes'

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
/** A page of a chapter in which ten small books lie has half of it. */
const MOST_LETTERS = 5_000_000

const lettersOf = (value: unknown) => (typeof value === 'string' ? value : value instanceof Object ? JSON.stringify(value) : '').length

/** Lists within lists multiply: a field takes its time from what the question has, and stays empty when that is used up. */
function measure(field: GraphQLField<unknown, Context>, isChange: boolean) {
  const { resolve } = field
  const isText = isLeafType(getNamedType(field.type))
  const handOut = (context: Context, value: unknown) => {
    const letters = isText ? lettersOf(value) : 0
    context.letters += letters
    context.time -= TIME_OF_FIELD + letters * TIME_OF_LETTER
    if (context.letters > MOST_LETTERS) context.time = -1
    return !isText && Array.isArray(value) ? context.inPieces(value) : value
  }

  if (!resolve || resolve === defaultFieldResolver)
    field.resolve = (source, args, context, info) => {
      if (context.time < 0) return undefined
      return handOut(context, defaultFieldResolver(source, args, context, info))
    }
  else
    field.resolve = (source, args, context, info) => {
      if (context.time < 0) return undefined
      const start = performance.now()
      try {
        if (isChange) {
          demandHarmless(args)
          demandSizes(args, info.fieldName)
        }
        const answer = () => resolve(source, args, context, info)
        return handOut(context, isChange ? answer() : readFor(context.time, answer))
      } finally {
        // A change may take as long as it needs: what is done must not be called refused.
        if (!isChange) context.time -= performance.now() - start
      }
    }
}

export function buildApi(parts: Resolvers[] = resolvers): GraphQLSchema {
  const schema = buildASTSchema(concatAST(Object.values(files).map((text) => parse(text))))
  const { parseValue, parseLiteral } = new GraphQLScalarType({ name: 'Date', parseValue: readDate })
  Object.assign(schema.getType('Date')!, { parseValue, parseLiteral })
  for (const part of parts) {
    for (const [typeName, fields] of Object.entries(part)) {
      const type = schema.getType(typeName)
      if (!isObjectType(type)) throw new Error(`The schema has no type ${typeName}`)
      for (const [fieldName, resolver] of Object.entries(fields)) {
        const field = type.getFields()[fieldName]
        if (!field) throw new Error(`${typeName} has no field ${fieldName}`)
        if (field.resolve) throw new Error(`${typeName}.${fieldName} is answered twice`)
        if (typeof resolver !== 'function') {
          field.subscribe = resolver.subscribe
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
  const undecided = GUARDED.flatMap((typeName) => {
    const fields = Object.values((schema.getType(typeName) as GraphQLObjectType).getFields())
    return fields.filter(({ resolve }) => !resolve).map(({ name }) => `${typeName}.${name}`)
  })
  if (undecided.length > 0) throw new Error(`Nobody has decided who reads ${undecided.join(', ')}`)
  for (const type of Object.values(schema.getTypeMap())) {
    // A record that stands for one of several types says which.
    if (isAbstractType(type)) type.resolveType = (value: { __typename?: string }) => value.__typename
    // A page says its own.
    if (isObjectType(type) && type.getInterfaces().some(({ name }) => name === 'Pagination'))
      type.getFields().type!.resolve = () => type.name
    if (isObjectType(type) && !isIntrospectionType(type))
      for (const field of Object.values(type.getFields())) measure(field, type === schema.getMutationType())
  }
  return schema
}

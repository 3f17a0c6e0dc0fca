import {
  buildASTSchema,
  concatAST,
  GraphQLError,
  GraphQLScalarType,
  type GraphQLSchema,
  isAbstractType,
  isObjectType,
  parse,
} from 'graphql'
import { isInSteps, type Resolvers } from './context'
import { resolvers } from './resolvers'
import { transaction } from './store/database'

// The schema's files become part of the server when it is built.
const files = import.meta.glob<string>('../qv-core/graphql/schema/*.graphql', { query: '?raw', import: 'default', eager: true })

/** Lists are ordered by dates, so that one which is none would harm others. An empty text is no date yet. */
function readDate(value: unknown) {
  if (typeof value === 'string' && (value === '' || (/^\d{4}-/.test(value) && !Number.isNaN(Date.parse(value))))) return value
  throw new GraphQLError('A date must be an ISO text.')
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
        if (typeof resolver !== 'function') Object.assign(field, resolver)
        else if (typeName === 'Mutation' && !isInSteps(resolver))
          field.resolve = (...request) => transaction(() => resolver(...(request as Parameters<typeof resolver>)))
        else field.resolve = resolver as never
      }
    }
  }
  for (const type of Object.values(schema.getTypeMap())) {
    // A record that stands for one of several types says which.
    if (isAbstractType(type)) type.resolveType = (value: { __typename?: string }) => value.__typename
    // A page says its own.
    if (isObjectType(type) && type.getInterfaces().some(({ name }) => name === 'Pagination'))
      type.getFields().type!.resolve = () => type.name
  }
  return schema
}

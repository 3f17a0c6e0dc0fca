import {
  type GraphQLField,
  type GraphQLInputType,
  type GraphQLNamedType,
  type GraphQLObjectType,
  type GraphQLSchema,
  getNamedType,
  isAbstractType,
  isLeafType,
  isNonNullType,
  isObjectType,
} from 'graphql'

/** A query or mutation for one root field, with everything that can be reached from it. */
export interface RootFieldOperation {
  name: string
  text: string
  variables: (readonly [name: string, type: GraphQLInputType])[]
}

/** Fields by which people can be found, also indirectly. */
const FIELDS_TO_PEOPLE = /^(_id|full_name|title|body|profile|results|user|users|author|creator|participants|members|comments)$/

/**
 * One operation for each root field. Each type is selected in full where it first occurs. With `isBrief`, no fields of the result are
 * selected; with `isThorough`, those that lead to people are also selected wherever a type occurs again.
 */
export function everyField(kind: 'query' | 'mutation', schema: GraphQLSchema, isBrief = false, isThorough = false): RootFieldOperation[] {
  const root = kind === 'query' ? schema.getQueryType() : schema.getMutationType()
  return Object.values(root!.getFields()).map((field) => {
    const variables: RootFieldOperation['variables'] = []
    const selectedTypes = new Set<GraphQLNamedType>()
    const isFirstSelection = (type: GraphQLNamedType) => isLeafType(type) || (!selectedTypes.has(type) && selectedTypes.add(type))

    const selectField = ({ name, args, type }: GraphQLField<unknown, unknown>, prefix = ''): string => {
      for (const arg of args) variables.push([prefix + arg.name, arg.type])
      const passed = args.map((arg) => `${arg.name}: $${prefix}${arg.name}`)
      return `${name}${passed.length > 0 ? `(${passed.join(', ')})` : ''} ${select(getNamedType(type))}`
    }
    const hasOnlyOptionalArguments = ({ args }: GraphQLField<unknown, unknown>) => args.every((arg) => !isNonNullType(arg.type))
    const selectBriefly = (type: GraphQLNamedType, depth = 3): string => {
      const fields =
        isObjectType(type) && depth > 0
          ? Object.values(type.getFields()).filter((each) => FIELDS_TO_PEOPLE.test(each.name) && hasOnlyOptionalArguments(each))
          : []
      const selected = fields.flatMap((each) =>
        isLeafType(getNamedType(each.type)) ? each.name : `${each.name} ${selectBriefly(getNamedType(each.type), depth - 1)}`,
      )
      return `{ ${['__typename', ...selected].join(' ')} }`
    }
    const fieldsOf = (type: GraphQLObjectType, isOneOfSeveral = false): string => {
      const selected = Object.values(type.getFields()).flatMap((each) => {
        const inner = getNamedType(each.type)
        const alias = isOneOfSeveral ? `${type.name}_${each.name}: ` : ''
        if (isFirstSelection(inner)) return `${alias}${selectField(each, `${type.name}_${each.name}_`)}`
        return isThorough && isObjectType(inner) && hasOnlyOptionalArguments(each) ? `${alias}${each.name} ${selectBriefly(inner)}` : []
      })
      return ['__typename', ...selected].join(' ')
    }
    const select = (type: GraphQLNamedType): string => {
      if (isBrief && !isLeafType(type)) return '{ __typename }'
      if (isObjectType(type)) return `{ ${fieldsOf(type)} }`
      if (!isAbstractType(type)) return ''
      const newTypes = schema.getPossibleTypes(type).filter(isFirstSelection)
      return `{ __typename ${newTypes.map((each) => `... on ${each.name} { ${fieldsOf(each, true)} }`).join(' ')} }`
    }
    isFirstSelection(getNamedType(field.type))
    const selection = selectField(field)
    const declared = variables.map(([name, type]) => `$${name}: ${type}`).join(', ')
    return { name: field.name, text: `${kind} ${declared && `(${declared})`} { ${selection} }`, variables }
  })
}

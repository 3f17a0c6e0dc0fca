import {
  type GraphQLField,
  type GraphQLInputType,
  type GraphQLNamedType,
  type GraphQLObjectType,
  type GraphQLSchema,
  getNamedType,
  isAbstractType,
  isLeafType,
  isObjectType,
} from 'graphql'

/** One field of the API's root, asked for everything that can be reached from it. */
export interface FieldQuestion {
  name: string
  text: string
  variables: (readonly [name: string, type: GraphQLInputType])[]
}

/** Whatever the schema allows, beyond what the client asks. Unless `isBrief`, each type is asked in full where it is first met. */
export function everyField(kind: 'query' | 'mutation', schema: GraphQLSchema, isBrief = false): FieldQuestion[] {
  const root = kind === 'query' ? schema.getQueryType() : schema.getMutationType()
  return Object.values(root!.getFields()).map((field) => {
    const variables: FieldQuestion['variables'] = []
    const met = new Set<GraphQLNamedType>()
    const isFresh = (type: GraphQLNamedType) => isLeafType(type) || (!met.has(type) && met.add(type))

    const ask = ({ name, args, type }: GraphQLField<unknown, unknown>, prefix = ''): string => {
      for (const arg of args) variables.push([prefix + arg.name, arg.type])
      const given = args.map((arg) => `${arg.name}: $${prefix}${arg.name}`)
      return `${name}${given.length > 0 ? `(${given.join(', ')})` : ''} ${select(getNamedType(type))}`
    }
    const fieldsOf = (type: GraphQLObjectType, isOneOfSeveral = false): string => {
      const fields = Object.values(type.getFields()).filter((each) => isFresh(getNamedType(each.type)))
      const asked = fields.map((each) => `${isOneOfSeveral ? `${type.name}_${each.name}: ` : ''}${ask(each, `${type.name}_${each.name}_`)}`)
      return ['__typename', ...asked].join(' ')
    }
    const select = (type: GraphQLNamedType): string => {
      if (isBrief && !isLeafType(type)) return '{ __typename }'
      if (isObjectType(type)) return `{ ${fieldsOf(type)} }`
      if (!isAbstractType(type)) return ''
      const fresh = schema.getPossibleTypes(type).filter(isFresh)
      return `{ __typename ${fresh.map((each) => `... on ${each.name} { ${fieldsOf(each, true)} }`).join(' ')} }`
    }
    isFresh(getNamedType(field.type))
    const asked = ask(field)
    const declared = variables.map(([name, type]) => `$${name}: ${type}`).join(', ')
    return { name: field.name, text: `${kind} ${declared && `(${declared})`} { ${asked} }`, variables }
  })
}

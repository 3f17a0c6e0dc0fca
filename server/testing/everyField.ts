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
export interface FieldQuestion {
  name: string
  text: string
  variables: (readonly [name: string, type: GraphQLInputType])[]
}

/** Fields by which people can be found, also indirectly. */
const ON_THE_WAY = /^(_id|full_name|title|body|profile|results|user|users|author|creator|participants|members|comments)$/

/**
 * One operation for each root field. Each type is selected in full where it first occurs. `isBrief` selects no fields at all, `isThorough`
 * also selects those that lead to people wherever a type occurs again.
 */
export function everyField(kind: 'query' | 'mutation', schema: GraphQLSchema, isBrief = false, isThorough = false): FieldQuestion[] {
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
    const isPlain = ({ args }: GraphQLField<unknown, unknown>) => args.every((arg) => !isNonNullType(arg.type))
    const inShort = (type: GraphQLNamedType, depth = 3): string => {
      const fields =
        isObjectType(type) && depth > 0 ? Object.values(type.getFields()).filter((each) => ON_THE_WAY.test(each.name) && isPlain(each)) : []
      const asked = fields.flatMap((each) =>
        isLeafType(getNamedType(each.type)) ? each.name : `${each.name} ${inShort(getNamedType(each.type), depth - 1)}`,
      )
      return `{ ${['__typename', ...asked].join(' ')} }`
    }
    const fieldsOf = (type: GraphQLObjectType, isOneOfSeveral = false): string => {
      const asked = Object.values(type.getFields()).flatMap((each) => {
        const inner = getNamedType(each.type)
        const alias = isOneOfSeveral ? `${type.name}_${each.name}: ` : ''
        if (isFresh(inner)) return `${alias}${ask(each, `${type.name}_${each.name}_`)}`
        return isThorough && isObjectType(inner) && isPlain(each) ? `${alias}${each.name} ${inShort(inner)}` : []
      })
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

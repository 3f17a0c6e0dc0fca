import {
  defaultFieldResolver,
  type GraphQLField,
  type GraphQLNamedType,
  type GraphQLSchema,
  getNamedType,
  isAbstractType,
  isIntrospectionType,
  isObjectType,
} from 'graphql'
import type { Context } from './context'
import { type UserRecord, users } from './records'
import { areStrangers, type Viewer } from './rights'

type Person = string | UserRecord | null | undefined
type FindPerson = (value: unknown) => Person

/** Who stands in a value of the type: the person itself, or who has a share in something, such as an answer to an invitation. */
function personIn(type: GraphQLNamedType, schema: GraphQLSchema): FindPerson | undefined {
  const people = schema.getType('User')
  if (type === people) return (value) => value as UserRecord
  if (isAbstractType(type)) {
    const possible = new Map(schema.getPossibleTypes(type).map((each) => [each.name, personIn(each, schema)]))
    return [...possible.values()].some(Boolean)
      ? (value) => possible.get((value as { __typename?: string }).__typename ?? '')?.(value)
      : undefined
  }
  const sharer = isObjectType(type) ? type.getFields().user : undefined
  return sharer && getNamedType(sharer.type) === people ? (value) => (value as { user?: Person }).user : undefined
}

/**
 * No field of the API hands out somebody who is a stranger to the viewer because one of the two is a hero, and no list what such
 * a person has a share in. Nobody has to think of it who adds a field.
 */
export function leaveOutStrangers(schema: GraphQLSchema) {
  for (const owner of Object.values(schema.getTypeMap()))
    if (isObjectType(owner) && !isIntrospectionType(owner))
      for (const field of Object.values(owner.getFields())) {
        const find = personIn(getNamedType(field.type), schema)
        if (find) guard(field, find)
      }
}

function guard(field: GraphQLField<unknown, Context>, find: FindPerson) {
  const { resolve = defaultFieldResolver } = field
  const isLeftOut = (viewer: Viewer, value: unknown) => {
    const found = value instanceof Object ? find(value) : undefined
    const person = typeof found === 'string' ? users.get(found) : found
    return person instanceof Object && areStrangers(viewer, person)
  }
  const withoutStrangers = (viewer: Viewer, value: unknown) => {
    if (Array.isArray(value)) return value.filter((each) => !isLeftOut(viewer, each))
    const isPerson = value instanceof Object && find(value) === value
    return isPerson && isLeftOut(viewer, value) ? null : value
  }
  field.resolve = (source, args, context, info) => {
    const value = resolve(source, args, context, info)
    return value instanceof Promise
      ? value.then((later) => withoutStrangers(context.viewer, later))
      : withoutStrangers(context.viewer, value)
  }
}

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
import type { Context } from '../api/context'
import { hasMark } from '../card/marks'
import { threads } from '../conversation/threadRecords'
import { type CardRecord, cards, groups, type UserRecord, users } from '../store/records'
import { areChildAndStranger, isHiddenByBlock, type Place, type Viewer } from '.'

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

const atCard = ({ card }: Place) => ({ card })
const inGroup = ({ group }: Place) => ({ group })
const inThread = ({ thread }: { thread: string }) => ({ thread: threads.get(thread) })

/** Where the records of a type name people. What isn't here names them before everybody. */
const PLACES: Record<string, (record: never) => Place> = {
  ContentCard: (card: CardRecord) => ({ card }),
  PledgeItems: atCard,
  EventAttendance: ({ card }: { card: string }) => ({ card: cards.get(card) }),
  Application: ({ posting }: { posting: string }) => ({ card: cards.get(posting) }),
  Comment: ({ stream }: { stream: string }) => ({ card: cards.get(stream) }),
  PaginatedUsers: ({ card, group }: Place) => ({ card, group }),
  MembershipOffer: inGroup,
  GroupMembership: inGroup,
  EventSpeaker: inGroup,
  ProductInstance: ({ group }: { group: string }) => ({ group: groups.get(group) }),
  UserParticipant: inThread,
  Message: inThread,
}

/**
 * No field of the API hands out somebody who is a stranger to the viewer because one of the two is a hero, or from whom he is kept
 * apart because one has blocked the other, and no list what such a person has a share in. Nobody has to think of it who adds a field.
 */
export function filterHiddenPeople(schema: GraphQLSchema) {
  for (const owner of Object.values(schema.getTypeMap()))
    if (isObjectType(owner) && !isIntrospectionType(owner))
      for (const field of Object.values(owner.getFields())) {
        const find = personIn(getNamedType(field.type), schema)
        if (find) filterField(owner.name, field, find)
      }
}

function filterField(owner: string, field: GraphQLField<unknown, Context>, find: FindPerson) {
  const { resolve = defaultFieldResolver } = field
  const item = getNamedType(field.type)
  // Whom somebody has blocked himself he can name, to take it back.
  const isOwnDoing = owner === 'Query' || owner === 'Mutation'

  const isLeftOut = (viewer: Viewer, value: unknown, source: unknown) => {
    const found = value instanceof Object ? find(value) : undefined
    const person = typeof found === 'string' ? users.get(found) : found
    if (!(person instanceof Object)) return false
    if (areChildAndStranger(viewer, person)) return true
    if (found !== value) return !isAbstractType(item) && isHiddenByBlock(viewer, person, PLACES[item.name]?.(value as never))
    return isHiddenByBlock(viewer, person, PLACES[owner]?.(source as never)) && !(isOwnDoing && hasMark('block', viewer, person._id))
  }
  const withoutStrangers = (viewer: Viewer, value: unknown, source: unknown) => {
    if (Array.isArray(value)) return value.filter((each) => !isLeftOut(viewer, each, source))
    const isPerson = value instanceof Object && find(value) === value
    return isPerson && isLeftOut(viewer, value, source) ? null : value
  }
  field.resolve = (source, args, context, info) => {
    const value = resolve(source, args, context, info)
    return value instanceof Promise
      ? value.then((later) => withoutStrangers(context.viewer, later, source))
      : withoutStrangers(context.viewer, value, source)
  }
}

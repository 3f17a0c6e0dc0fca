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
import { areChildAndStranger, isHiddenByBlock, type Viewer, type VisibilityScope } from '.'

type Person = string | UserRecord | null | undefined
type FindPerson = (value: unknown) => Person

/** A function that returns the person in a value of this type: the value itself, or the user of a record such as an RSVP. */
function personIn(type: GraphQLNamedType, schema: GraphQLSchema): FindPerson | undefined {
  const people = schema.getType('User')
  if (type === people) return (value) => value as UserRecord
  if (isAbstractType(type)) {
    const possible = new Map(schema.getPossibleTypes(type).map((each) => [each.name, personIn(each, schema)]))
    return [...possible.values()].some(Boolean)
      ? (value) => possible.get((value as { __typename?: string }).__typename ?? '')?.(value)
      : undefined
  }
  const userField = isObjectType(type) ? type.getFields().user : undefined
  return userField && getNamedType(userField.type) === people ? (value) => (value as { user?: Person }).user : undefined
}

const atCard = ({ card }: VisibilityScope) => ({ card })
const inGroup = ({ group }: VisibilityScope) => ({ group })
const inThread = ({ thread }: { thread: string }) => ({ thread: threads.get(thread) })

/** The card, group or conversation in which a type shows people. Types that aren't listed always hide blocked people. */
const VISIBILITY_SCOPES: Record<string, (record: never) => VisibilityScope> = {
  ContentCard: (card: CardRecord) => ({ card }),
  PledgeItems: atCard,
  EventAttendance: ({ card }: { card: string }) => ({ card: cards.get(card) }),
  Application: ({ posting }: { posting: string }) => ({ card: cards.get(posting) }),
  Comment: ({ stream }: { stream: string }) => ({ card: cards.get(stream) }),
  PaginatedUsers: ({ card, group }: VisibilityScope) => ({ card, group }),
  MembershipOffer: inGroup,
  GroupMembership: inGroup,
  EventSpeaker: inGroup,
  ProductInstance: ({ group }: { group: string }) => ({ group: groups.get(group) }),
  UserParticipant: inThread,
  Message: inThread,
}

/**
 * Wraps all fields of the schema that return people, or records of people such as RSVPs. They leave out everybody who is hidden from the
 * viewer by a block or child safety, so new fields are safe by default.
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
  // Queries and mutations still return people whom the viewer has blocked, so that the viewer can unblock them.
  const isRootField = owner === 'Query' || owner === 'Mutation'

  const isHidden = (viewer: Viewer, value: unknown, source: unknown) => {
    const found = value instanceof Object ? find(value) : undefined
    const person = typeof found === 'string' ? users.get(found) : found
    if (!(person instanceof Object)) return false
    // The account switcher lists all children of a class, even if they are strangers elsewhere.
    if (areChildAndStranger(viewer, person)) return !(source as { isHeroSwitcher?: boolean } | undefined)?.isHeroSwitcher
    if (found !== value) return !isAbstractType(item) && isHiddenByBlock(viewer, person, VISIBILITY_SCOPES[item.name]?.(value as never))
    return (
      isHiddenByBlock(viewer, person, VISIBILITY_SCOPES[owner]?.(source as never)) && !(isRootField && hasMark('block', viewer, person._id))
    )
  }
  const withoutHiddenPeople = (viewer: Viewer, value: unknown, source: unknown) => {
    if (Array.isArray(value)) return value.filter((each) => !isHidden(viewer, each, source))
    const isPerson = value instanceof Object && find(value) === value
    return isPerson && isHidden(viewer, value, source) ? null : value
  }
  field.resolve = (source, args, context, info) => {
    const value = resolve(source, args, context, info)
    return value instanceof Promise
      ? value.then((result) => withoutHiddenPeople(context.viewer, result, source))
      : withoutHiddenPeople(context.viewer, value, source)
  }
}

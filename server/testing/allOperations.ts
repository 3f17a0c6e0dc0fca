import {
  type DocumentNode,
  type GraphQLInputType,
  GraphQLNonNull,
  type GraphQLSchema,
  getNullableType,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
  type OperationDefinitionNode,
  print,
  typeFromAST,
} from 'graphql'
import { threads } from '../conversation/threadRecords'
import { isThreadOpenToJoin } from '../permissions'
import { groupNamed } from '../sample/groups'
import { idOf } from '../sample/timeline'
import { cards, users } from '../store/records'
import { everyField, type RootFieldOperation } from './everyField'
import { CLOSED_GROUPS, column, HIDDEN_GROUP, isClosed, tables } from './markedData'

// Generates all queries and mutations that a client can send, with the ids, urls and codes of private records.

const SEARCH_FIELDS = /^(searchQuery|text|userQuery|cardQuery)$/
const PEOPLE = /user|author|owner|participants|childId/i

export type ValuePool = [names: RegExp, values: string[]]
let pools: ValuePool[]

/** The values to try: ids, urls and codes of private records, by the names of the variables that take them. */
export function fillPools(stranger: string) {
  const closed = [
    ...new Map(
      cards
        .list()
        .filter(isClosed)
        .map((card) => [`${card.type} ${card.subtype}`, card]),
    ).values(),
  ]
  const hidden = groupNamed(HIDDEN_GROUP)._id
  const ids = tables().flatMap((table) =>
    column(`SELECT _id FROM "${table}" WHERE data LIKE '%SECRET-%' AND _id <> ? ORDER BY _id LIMIT 1`, hidden),
  )
  const closedGroups = CLOSED_GROUPS.map(groupNamed)
  const groupIds = closedGroups.map(({ _id }) => _id)
  const people = [
    stranger,
    ...(['greta', 'alma', 'lena'] as const).map(idOf),
    users.first({ type: 'child' })!._id,
    users.list().find(({ accountStatus }) => accountStatus === 'invited')!._id,
  ]
  const first = (table: string, field = '_id') =>
    column(`SELECT data ->> '$.${field}' FROM "${table}" WHERE data ->> '$.${field}' IS NOT NULL ORDER BY _id LIMIT 3`)
  const addresses = closed.map(({ url }) => url)
  pools = [
    [/^(link|website|infoUrl|rsvpLink|\w*(picture|photo|image|thumb|icon|logo\w*|favicon|webclip|document|media))$/i, ['/images/a.png']],
    [/^csvFileUrl$/, ['/files/000000000000000000000000/a.csv']],
    // An open conversation's id is its invitation link.
    [/threadId/i, threads.list().flatMap((thread) => (isThreadOpenToJoin(undefined, thread) ? [] : thread._id))],
    [/messageId/i, first('messages')],
    [/^(questId)$/, first('quests')],
    [/^userCourseId$/, first('userCourses')],
    [/^(productInstanceId|ticketId)$/, first('tickets')],
    [/^productId$/, first('products')],
    [/^(appId)$/, first('applications')],
    [/^taskId$/, first('taskReports')],
    [/^(read)$/, first('notifications')],
    // No codes of groups, because these give access.
    [/^(shortCode|couponCode|code|childVerificationCode)$/, first('classCodes')],
    [/email/i, first('users', 'email')],
    [/^phone$/, ['+31612345678']],
    [/password/i, ['Kingfisher-9']],
    [SEARCH_FIELDS, ['secret', 'a']],
    [/^(cursor|\w+Cursor|sortType|filter|language|targetLanguage|paymentType|status|statuses|locationType)$/, []],
    [/^(types|subtypes|subTypes|cardTypes)$/, ['text', 'image', 'chapter', 'task', 'posting']],
    [/^(birthday|startDate|endDate|expiry)$/, ['2030-01-01']],
    [/group|eventId|templateId/i, groupIds],
    [PEOPLE, people],
    [/^(_id|id|ids|cardI[dD]|cardIds|subjectId|targets|\w+Id)$/, [...people, ...groupIds, ...ids, ...closed.map(({ _id }) => _id)]],
    [/url|parent|stream|subscription|following|cardAggregation/i, [...addresses, ...groupIds.slice(0, 1)]],
  ]
}

const poolFor = (name: string) => pools.find(([names]) => names.test(name))?.[1]

const MAX_DEPTH = 4
const SELECTION_MODES = 3
/** How many different values each field of an input type gets. */
const INPUT_ROUNDS = 8

/**
 * Whether an optional field is sent. In turn, one round sends all fields, one leaves out people and fields without a pool of values, and
 * one only sends search texts.
 */
function isSent(name: string, round: number): boolean {
  if (SEARCH_FIELDS.test(name) || round % SELECTION_MODES === 0) return true
  return round % SELECTION_MODES === 1 && poolFor(name) !== undefined && !PEOPLE.test(name)
}

export function valueFor(name: string, type: GraphQLInputType, round: number, depth = 0): unknown {
  if (!isNonNullType(type) && (depth > MAX_DEPTH || !isSent(name, round))) return undefined
  const inner = getNullableType(type)
  const index = Math.floor(round / SELECTION_MODES)
  if (isListType(inner)) return [valueFor(name, new GraphQLNonNull(getNullableType(inner.ofType)), round, depth)]
  if (isEnumType(inner)) return inner.getValues()[index % inner.getValues().length]?.name
  if (isInputObjectType(inner))
    return Object.fromEntries(
      Object.values(inner.getFields()).map((field) => [field.name, valueFor(field.name, field.type, round, depth + 1)]),
    )
  switch (inner.name) {
    case 'Boolean':
      return index % 2 === 0
    case 'Int':
    case 'Float':
    case 'Long':
      return /limit/i.test(name) ? 50 : 1 + (index % 3)
    case 'Date':
      return '2030-01-01T10:00:00.000Z'
    case 'JSON':
      return ['Words']
    default: {
      const pool = poolFor(name)
      return pool ? pool[index % pool.length] : 'Words'
    }
  }
}

const modules = import.meta.glob<Record<string, DocumentNode>>('../../qv-core/graphql/*/generated/{queries,mutations,voteMutations}.ts', {
  eager: true,
})

/** A query or mutation, with all variables to try. */
export interface Operation {
  name: string
  text: string
  /** Without duplicates. */
  variables: Record<string, unknown>[]
}

/** The documents of our own client. */
function documentsOf(kind: 'query' | 'mutation', schema: GraphQLSchema): RootFieldOperation[] {
  return Object.values(modules).flatMap((documents) =>
    Object.entries(documents).flatMap(([name, document]) => {
      const definition = document?.definitions?.find((each): each is OperationDefinitionNode => each.kind === 'OperationDefinition')
      if (definition?.operation !== kind) return []
      const variables = (definition.variableDefinitions ?? []).map(
        ({ variable, type }) => [variable.name.value, typeFromAST(schema, type as never) as GraphQLInputType] as const,
      )
      return { name, text: print(document), variables }
    }),
  )
}

/** The name of the argument, without the prefix that marks variables of nested fields. */
const argumentOf = (variable: string) => variable.replace(/^[A-Z][A-Za-z]*_[A-Za-z]+_/, '')

/** All documents of the client, and one for every root field. Variables get values from `valuePools`, or else refer to private records. */
export function operations(
  kind: 'query' | 'mutation',
  schema: GraphQLSchema,
  stranger: string | undefined,
  valuePools?: ValuePool[],
): Operation[] {
  if (valuePools) pools = valuePools
  else fillPools(stranger!)
  return [...documentsOf(kind, schema), ...everyField(kind, schema, false, valuePools !== undefined)].map(({ name, text, variables }) => {
    const rootArguments = variables.filter(([key]) => argumentOf(key) === key)
    const rounds = rootArguments.map(([key, type]) =>
      isInputObjectType(getNullableType(type)) ? INPUT_ROUNDS : (poolFor(key)?.length ?? 0),
    )
    // Serialized as for the network, which drops undefined fields.
    const sent = Array.from({ length: SELECTION_MODES * Math.max(2, ...rounds) }, (_, round) =>
      JSON.stringify(Object.fromEntries(variables.map(([key, type]) => [key, valueFor(argumentOf(key), type, round)]))),
    )
    return { name, text, variables: [...new Set(sent)].map((values) => JSON.parse(values)) }
  })
}

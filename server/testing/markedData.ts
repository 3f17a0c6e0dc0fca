import { type GraphQLObjectType, type GraphQLSchema, getNamedType, getNullableType, isListType } from 'graphql'
import * as schemaTypes from 'qv-core/graphql/generated/schemaTypes'
import { createAccount } from '../account/accounts'
import { addClassCode } from '../account/classCodes'
import { prepareAccount } from '../account/signUp'
import { runMutation } from '../api/runMutation'
import { buildApiSchema } from '../api/schema'
import { taskReports } from '../card/taskReports'
import { tickets } from '../commerce/order'
import { customers, paymentCards, paymentIntents } from '../commerce/paymentRecords'
import { products } from '../commerce/product'
import { comments } from '../conversation/commentRecords'
import { messages } from '../conversation/threadRecords'
import { violations } from '../conversation/violation'
import { createGroup } from '../group/changes'
import { emailInvites } from '../group/emailInviteRecords'
import { bookOf } from '../group/shelf'
import { setStanding } from '../group/standing'
import { notifications } from '../notification/notificationRecords'
import {
  cardPath,
  PROFILE_FIELDS,
  PUBLIC_ACCOUNT_FIELDS,
  PUBLIC_GROUP_FIELDS,
  profileLevel,
  SESSION_FIELDS,
  SETTINGS_FIELDS,
} from '../permissions'
import { questionsOf, quests } from '../quest/quest'
import { surveyAnswers } from '../quest/surveyAnswers'
import { fillWithSample } from '../sample'
import { groupNamed } from '../sample/groups'
import { idOf, runAs } from '../sample/timeline'
import type { Collection, Stored } from '../store/collection'
import { db, openDatabase } from '../store/database'
import { applications, type CardRecord, cards, groups, type UserRecord, users } from '../store/records'

// The sample data, with a mark in place of every private text.

export const MARK = /secret-\d+/i

let number = 0
const newMark = () => `SECRET-${++number}`

/** Returns a function that recognizes technical texts: ids, urls, enum values and dates. */
function findTechnicalTexts(): (text: string) => boolean {
  const enumValues = Object.values(schemaTypes).flatMap((enumeration) => Object.values<string>(enumeration))
  const ids = tables().flatMap((table) => column(`SELECT _id FROM "${table}"`))
  const names = [...cards.list().map(({ url }) => url), ...[...groups.list(), ...users.list()].map(({ username }) => username)]
  const technical = new Set(['', ...enumValues, ...ids, ...names])
  return (text) => technical.has(text) || /^\d{4}-\d\d-\d\dT/.test(text)
}

export const CLOSED_GROUPS = ['river-commons', 'old-mill', 'kayak-rangers', 'night-choir', 'kiln-house']

/** The parent group of the kiln house. Only its members know that it exists. */
export const HIDDEN_GROUP = 'secret-0-wardens'

export const isClosed = (card: CardRecord | undefined) =>
  card !== undefined &&
  [...CLOSED_GROUPS, HIDDEN_GROUP].some((name) => groupNamed(name).shelf === card.shelf) &&
  !cardPath(card).some(({ subtype }) => subtype === 'PUBLIC_DASHBOARD')

/** Strangers can read the names of a private group's shelf, books and chapters. */
const hasPublicName = ({ type, shelf }: CardRecord) =>
  ['shelf', 'book', 'chapter'].includes(type) && !['night-choir', HIDDEN_GROUP].some((name) => groupNamed(name).shelf === shelf)

/** The only field of a hero's profile (`profile.simple`) that strangers can read. */
const HERO_NAME = 'name'

/** Replaces every text that isn't declared public with a mark. */
function markEverything() {
  const isTechnical = findTechnicalTexts()
  function mark<Value>(value: Value, publicFields: readonly string[] | ReadonlySet<string> = []): Value {
    const unmarked = new Set<string>(['_id', ...publicFields])
    const marked = (part: unknown): unknown => {
      if (typeof part === 'string') return isTechnical(part) ? part : newMark()
      if (Array.isArray(part)) return part.map(marked)
      if (!part || typeof part !== 'object') return part
      return Object.fromEntries(Object.entries(part).map(([name, each]) => [name, unmarked.has(name) ? each : marked(each)]))
    }
    return marked(value) as Value
  }
  function markAll<Item extends Stored>(collection: Collection<Item>, publicFields: string[] = [], isPrivate = (_: Item): boolean => true) {
    for (const item of collection.list().filter(isPrivate)) collection.update(item._id, mark(item, publicFields))
  }

  for (const person of users.list()) {
    const { profile, ...account } = person
    const readers = profileLevel(person) === 'private' ? 'everybody' : 'acquaintances'
    users.update(person._id, {
      ...mark(account, PUBLIC_ACCOUNT_FIELDS),
      profile: mark(profile, [...PROFILE_FIELDS[readers], HERO_NAME]),
    })
  }
  for (const { profile, settings, eventOverviewDetails, timeAndPlaceSettings, ...group } of groups.list()) {
    if (settings.protectionLevel === 'public') continue
    const isListed = settings.protectionLevel === 'private'
    const isHidden = group.username === HIDDEN_GROUP
    groups.update(group._id, {
      ...mark(group, PUBLIC_GROUP_FIELDS),
      profile: mark(profile, isHidden ? [] : PROFILE_FIELDS[isListed ? 'acquaintances' : 'everybody']),
      settings: mark(settings, SETTINGS_FIELDS[isListed ? 'newcomers' : 'everybody']),
      ...mark({ eventOverviewDetails, timeAndPlaceSettings }, isListed ? SESSION_FIELDS.newcomers : []),
    })
  }

  const PUBLIC_CARD_FIELDS = ['url', 'vs', 'type', 'subtype']
  markAll(cards, PUBLIC_CARD_FIELDS, (card) => isClosed(card) && !hasPublicName(card))
  markAll(cards, [...PUBLIC_CARD_FIELDS, 'title', 'media'], (card) => isClosed(card) && hasPublicName(card))
  markAll(comments, [], ({ stream }) => isClosed(cards.get(stream)))
  markAll(products, ['name', 'description', 'type', 'currency'])
  markAll(messages)
  markAll(notifications)
  markAll(applications)
  markAll(taskReports)
  markAll(surveyAnswers)
  markAll(violations)
  markAll(emailInvites)
  markAll(customers)
  markAll(paymentCards)
  markAll(paymentIntents)
  markAll(tickets)
}

const MEETING = {
  link: 'Here',
  eventLocationSettings: { type: 'virtual_and_in_person', link: 'Here', location: { city: 'Here', formatted_address: 'Here' } },
} as const

/** A former admin of all closed groups, who has posted and bought tickets there. */
function addFormerMember(): UserRecord {
  const former = createAccount({ type: 'normal', username: 'former', profile: { full_name: 'Once A Member' } })
  for (const name of CLOSED_GROUPS) {
    const group = groupNamed(name)
    setStanding(group, former._id, 'admin')
    const bookUrl = bookOf(group, 'CHANNELS')!.url
    const { _id } = runMutation(former._id, 'attachedChapter', { input: { parentUrl: bookUrl, title: 'Old channel' } })
    runMutation(former._id, 'attachedCard', { input: { parentUrl: cards.get(_id)!.url, type: 'text', body: 'Old words' } })
    runMutation(former._id, 'updateUserRoleForUrl', { url: bookUrl, userId: former._id, role: 'admin' })
    for (const product of products.list({ group: group._id }))
      tickets.insert({ order: '', product: product._id, group: group._id, owner: former._id, purchaser: former._id, transferToken: null })
    setStanding(group, former._id, undefined)
  }
  return former
}

/** The record with a text in every text field of the schema, so that new fields are tested automatically. */
function fillTexts<Item extends object>(type: string, record: Item, schema: GraphQLSchema): Item {
  const texts = Object.values((schema.getType(type) as GraphQLObjectType).getFields()).flatMap((field) => {
    const inner = getNullableType(field.type)
    return getNamedType(inner).name === 'String' ? [[field.name, isListType(inner) ? ['Words'] : 'Words']] : []
  })
  return { ...Object.fromEntries(texts), ...record }
}

/** Adds private records that the sample data doesn't contain. */
function addSecrets() {
  const schema = buildApiSchema()
  const greta = users.get(idOf('greta'))!
  const location = { city: 'Here', formatted_address: 'Here' }
  users.update(greta._id, {
    ...fillTexts('User', greta, schema),
    // This field is public.
    canCreate: ['text'],
    phone: '+31612345678',
    profile: { ...fillTexts('Profile', greta.profile, schema), protectionLevel: 'private', location },
  })
  const quest = cards.first({ url: 'sky-forge' })!
  const questId = runAs('alma', 'startOrResumeQuest', { rainbowRoadUrl: quest.url })._id
  const [question] = questionsOf(quests.get(questId)!)
  runAs('alma', 'addQuestSurveyAnswers', { input: { questId, questionAndAnswers: [{ questionId: question!._id, answer: 'Yes' }] } })
  runAs('alma', 'reportViolation', {
    input: { subjectId: idOf('kofi'), subjectType: 'USER', violation: 'QUORVANE_POLICY', description: 'Too many puns' },
  })
  addClassCode(idOf('lena'), 'SECRET-0')
  runAs('alma', 'syncPushToken', { token: 'SECRET-0' })
  runAs('noor', 'setWorkflowState', {
    input: { subjectId: groupNamed('river-commons')._id, subjectType: 'GROUP', workflowId: 'grow-group', state: ['SECRET-0'] },
  })
  const hidden = createGroup(users.get(idOf('samuel'))!, {
    name: 'Wardens',
    username: HIDDEN_GROUP,
    settings: { protectionLevel: 'secret' },
  })
  groups.update(groupNamed('kiln-house')._id, { parentGroup: hidden._id, eventOverviewDetails: MEETING })
  prepareAccount({ email: 'guest@example.org', profile: { firstName: 'Guest', phone: '+31612345679' } })
  for (const group of groups.list({ level: ['private', 'secret'] })) {
    // Otherwise strangers could join and read everything.
    const closedSettings = { ...group.settings, approvalRequired: true, shortCode: null }
    groups.update(group._id, {
      ...fillTexts('Group', group, schema),
      profile: fillTexts('Profile', group.profile, schema),
      settings: fillTexts('GroupSettings', closedSettings, schema),
    })
  }
  const { _id: groupId } = groupNamed('kiln-house')
  const coupons = [{ name: 'Friends', code: 'FRIENDS', percentage: 0.5 }]
  runAs('samuel', 'createProduct', { input: { name: 'A shelf', price: 500, fulfillment: { groupId }, coupons } })
}

/** Opens the marked data. Returns the id of a former member. */
export async function openMarkedData(): Promise<string> {
  openDatabase(':memory:')
  await fillWithSample()
  addSecrets()
  const { _id } = addFormerMember()
  markEverything()
  return _id
}

export const column = (sql: string, ...values: string[]) => db().prepare(sql).pluck().all(values) as string[]

export const tables = () => column("SELECT name FROM sqlite_master WHERE type = 'table' AND sql LIKE '%data TEXT NOT NULL%'")

/** Returns a function that reports which private records have changed since its last call. */
export function watchSecrets(): () => string | undefined {
  const read = () =>
    new Map(
      tables().flatMap((table) => {
        const rows = db().prepare(`SELECT _id, data FROM "${table}" WHERE data LIKE '%SECRET-%'`).all() as { _id: string; data: string }[]
        return rows.map(({ _id, data }) => [`${table} ${_id}`, data] as const)
      }),
    )
  const writes = () => column('SELECT total_changes()')[0]
  const knownRecords = read()
  let writesBefore = writes()
  return () => {
    if (writes() === writesBefore) return undefined
    writesBefore = writes()
    const current = read()
    const changed = [...knownRecords].filter(([record, data]) => current.get(record) !== data)
    for (const [record] of changed) {
      const data = current.get(record)
      if (data) knownRecords.set(record, data)
      else knownRecords.delete(record)
    }
    return changed.length > 0
      ? `changes ${changed.map(([record, data]) => `${record}: ${data}, now ${current.get(record)}`).join('; ')}`
      : undefined
  }
}

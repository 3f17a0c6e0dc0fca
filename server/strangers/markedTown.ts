import { openAccount } from '../account/accounts'
import { prepareAccount } from '../account/signUp'
import { acts } from '../acts'
import { taskReports } from '../card/taskReports'
import { tickets } from '../commerce/order'
import { customers, paymentCards, paymentIntents } from '../commerce/paymentRecords'
import { products } from '../commerce/product'
import { comments } from '../conversation/comment'
import { messages } from '../conversation/thread'
import { violations } from '../conversation/violation'
import { makeGroup } from '../group/changes'
import { emailInvites } from '../group/mailedInvitations'
import { bookOf } from '../group/shelf'
import { setStanding } from '../group/standing'
import { notifications } from '../notification/notification'
import { surveyAnswers } from '../quest/surveyAnswers'
import { applications, type CardRecord, cards, groups, type UserRecord, users } from '../records'
import { cardPath } from '../rights'
import { fillWithSample } from '../sample'
import { groupNamed } from '../sample/groups'
import { does, idOf } from '../sample/story'
import type { Collection, Stored } from '../store/collection'
import { db, openDatabase } from '../store/database'

// The sample town with a mark in place of every text that is not for everybody.

export const MARK = /secret-\d+/i

let number = 0
const newMark = () => `SECRET-${++number}`

/** The value with a mark in place of every text that lies under one of the names. */
function marked(value: unknown, names: RegExp, isNamed = false): unknown {
  if (typeof value === 'string') return isNamed ? newMark() : value
  if (Array.isArray(value)) return value.map((each) => marked(each, names, isNamed && typeof each === 'string'))
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, marked(each, names, names.test(name))]))
}

function markAll<Item extends Stored>(collection: Collection<Item>, names: RegExp, isPrivate: (item: Item) => boolean = () => true) {
  for (const item of collection.list()) {
    const { _id, ...changes } = marked(item, names) as Item
    if (isPrivate(item)) collection.update(item._id, changes)
  }
}

export const CLOSED_GROUPS = ['river-commons', 'old-mill', 'kayak-rangers', 'night-choir', 'kiln-house']

/** Above the kiln house. Nobody but its people knows that it is there. */
export const HIDDEN_GROUP = 'secret-0-wardens'

export const isClosed = (card: CardRecord | undefined) =>
  card !== undefined &&
  [...CLOSED_GROUPS, HIDDEN_GROUP].some((name) => groupNamed(name).shelf === card.shelf) &&
  !cardPath(card).some(({ subtype }) => subtype === 'PUBLIC_DASHBOARD')

/** Strangers learn the names of a private group's shelf, books and chapters, as they do the group's own. */
const hasOpenName = ({ type, shelf }: CardRecord) =>
  ['shelf', 'book', 'chapter'].includes(type) && !['night-choir', HIDDEN_GROUP].some((name) => groupNamed(name).shelf === shelf)

function markEverything() {
  const content = 'body|description|prompt|shortCode|text|label|values|note'
  markAll(cards, new RegExp(`^(title|${content})$`), (card) => isClosed(card) && !hasOpenName(card))
  markAll(cards, new RegExp(`^(${content})$`), (card) => isClosed(card) && hasOpenName(card))
  markAll(comments, /^body$/, ({ stream }) => isClosed(cards.get(stream)))
  markAll(groups, /^(shortCode|full_bio)$/, ({ username }) => CLOSED_GROUPS.includes(username))
  markAll(groups, /^(link|formatted_address|city)$/, ({ settings: own }) => own.protectionLevel !== 'public')
  markAll(groups, /^full_name$/, ({ username }) => username === HIDDEN_GROUP)
  markAll(groups, /^(prompt|options|registration\w+)$/, ({ username }) => username === 'night-choir')
  markAll(users, /^(email|phone|birthday|values)$/)
  markAll(users, /^(full_bio|website|city)$/, ({ profile }) => profile.protectionLevel === 'private')
  markAll(messages, /^text$/)
  markAll(notifications, /^(title|subtitle|body)$/)
  markAll(applications, /^values$/)
  markAll(taskReports, /^(note|email|phone|name)$/)
  markAll(surveyAnswers, /^answer$/)
  markAll(violations, /^description$/)
  markAll(emailInvites, /^(userEmail|message)$/)
  markAll(customers, /^(name|email|phone)$/)
  markAll(paymentCards, /^last4$/)
  markAll(paymentIntents, /^(description|receipt_email|client_secret)$/)
  markAll(tickets, /^transferToken$/)
  markAll(products, /^code$/)
}

const MEETING = {
  link: 'Here',
  eventLocationSettings: { type: 'virtual_and_in_person', link: 'Here', location: { city: 'Here', formatted_address: 'Here' } },
} as const

/** Somebody who founded a closed group, belonged to the others, wrote in them, bought there, and is gone from all. */
function addFormer(): UserRecord {
  const former = openAccount({ type: 'normal', username: 'former', profile: { full_name: 'Once A Member' } })
  for (const name of CLOSED_GROUPS) {
    const group = groupNamed(name)
    setStanding(group, former._id, 'admin')
    const place = bookOf(group, 'CHANNELS')!.url
    const { _id } = acts(former._id, 'attachedChapter', { input: { parentUrl: place, title: 'Old channel' } })
    acts(former._id, 'attachedCard', { input: { parentUrl: cards.get(_id)!.url, type: 'text', body: 'Old words' } })
    acts(former._id, 'updateUserRoleForUrl', { url: place, userId: former._id, role: 'admin' })
    for (const product of products.list({ group: group._id }))
      tickets.insert({ order: '', product: product._id, group: group._id, owner: former._id, purchaser: former._id, transferToken: null })
    setStanding(group, former._id, undefined)
  }
  return former
}

/** What the town lacks of private things. */
function addSecrets() {
  users.update(idOf('greta'), {
    phone: '+31612345678',
    profile: {
      ...users.get(idOf('greta'))!.profile,
      ...{ protectionLevel: 'private', birthday: '1950-04-01', full_bio: 'Long', website: 'greta.example' },
      location: { city: 'Here', formatted_address: 'Here' },
    },
  })
  groups.update(groupNamed('night-choir')._id, { profile: { ...groupNamed('night-choir').profile, full_bio: 'Long' } })
  const quest = cards.first({ url: 'sky-forge' })!
  const questId = does('alma', 'startOrResumeQuest', { rainbowRoadUrl: quest.url })._id
  does('alma', 'addQuestSurveyAnswers', { input: { questId, questionAndAnswers: [{ questionId: 'one', answer: 'Yes' }] } })
  does('alma', 'reportViolation', {
    input: { subjectId: idOf('kofi'), subjectType: 'USER', violation: 'QUORVANE_POLICY', description: 'Too many puns' },
  })
  does('lena', 'updateUserChildVerificationCodes', { childVerificationCodes: ['SECRET-0'] })
  does('alma', 'syncPushToken', { token: 'SECRET-0' })
  does('noor', 'setWorkflowState', {
    input: { subjectId: groupNamed('river-commons')._id, subjectType: 'GROUP', workflowId: 'grow-group', state: ['SECRET-0'] },
  })
  const hidden = makeGroup(users.get(idOf('samuel'))!, { name: 'Wardens', username: HIDDEN_GROUP, settings: { protectionLevel: 'secret' } })
  groups.update(groupNamed('kiln-house')._id, { parentGroup: hidden._id, eventOverviewDetails: MEETING })
  prepareAccount({ email: 'guest@example.org', profile: { firstName: 'Guest', phone: '+31612345679' } })
  // Otherwise everybody may come in.
  for (const { _id, settings: own } of groups.list({ level: 'private' }))
    groups.update(_id, { settings: { ...own, approvalRequired: true } })
  const { _id: groupId } = groupNamed('kiln-house')
  const coupons = [{ name: 'Friends', code: 'FRIENDS', percentage: 0.5 }]
  does('samuel', 'createProduct', { input: { name: 'A shelf', price: 500, fulfillment: { groupId }, coupons } })
}

/** Gives the id of somebody who has left. */
export async function openMarkedTown(): Promise<string> {
  openDatabase(':memory:')
  await fillWithSample()
  addSecrets()
  const { _id } = addFormer()
  markEverything()
  return _id
}

export const column = (sql: string, ...values: string[]) => db().prepare(sql).pluck().all(values) as string[]

export const tables = () => column("SELECT name FROM sqlite_master WHERE type = 'table' AND sql LIKE '%data TEXT NOT NULL%'")

/** Watches the private records; each call says what has changed since the last one. */
export function watchSecrets(): () => string | undefined {
  const read = () =>
    new Map(
      tables().flatMap((table) => {
        const rows = db().prepare(`SELECT _id, data FROM "${table}" WHERE data LIKE '%SECRET-%'`).all() as { _id: string; data: string }[]
        return rows.map(({ _id, data }) => [`${table} ${_id}`, data] as const)
      }),
    )
  const writes = () => column('SELECT total_changes()')[0]
  const known = read()
  let seen = writes()
  return () => {
    if (writes() === seen) return undefined
    seen = writes()
    const now = read()
    const changed = [...known].filter(([place, data]) => now.get(place) !== data)
    for (const [place] of changed) {
      const data = now.get(place)
      if (data) known.set(place, data)
      else known.delete(place)
    }
    return changed.length > 0
      ? `changes ${changed.map(([place, data]) => `${place}: ${data}, now ${now.get(place)}`).join('; ')}`
      : undefined
  }
}

import { join } from 'node:path'
import { type DocumentNode, parse, print, subscribe } from 'graphql'
import { RunPledgeEngagementJob } from 'qv-core/graphql/analytics/generated/queries'
import {
  BooksFromShelf,
  GetChapterChildren,
  GetRandomEngagementCardSampling,
  ListCards,
  PaginatedNewsFeed,
} from 'qv-core/graphql/card/generated/queries'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { OnNewMessageOnThread } from 'qv-core/graphql/message/generated/subscriptions'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import {
  DomainRecommendationsForLoggedInUser,
  GetRecommendationsForUser,
  UserFeed,
  UserPageSimple,
} from 'qv-core/graphql/user/generated/queries'
import { createToken } from '../../../server/account/session'
import { Context } from '../../../server/api/context'
import { runMutation } from '../../../server/api/runMutation'
import { buildApiSchema } from '../../../server/api/schema'
import { slice } from '../../../server/card/children'
import { QueryExecutor } from '../../../server/http/execution'
import { startServer } from '../../../server/http/server'
import { fillWithSample } from '../../../server/sample'
import { fillWithCrowd } from '../../../server/sample/crowd'
import { idOf } from '../../../server/sample/timeline'
import { settings } from '../../../server/settings'
import { openDatabase } from '../../../server/store/database'
import { cards, memberships, users } from '../../../server/store/records'

// Sends the queries of each screen to a server with a large community and prints the times as JSON.

const REQUESTS = 100

/** Part of a screen's name, to measure only that one. */
const [, , filter = ''] = process.argv

openDatabase(join(settings.dataFolder, 'quorvane.db'))
await fillWithSample()
// Don't measure in the process that has filled the database: caches and memory would distort the result.
if (fillWithCrowd(settings.crowd)) process.exit()
const { port, stop } = await startServer(0)

const searches = ['river', 'bread ev', 'Ada', 'w', 'ri', 'harbour tide']

/** Channels that a user may read, each with its shelf. */
const channelsOf = (user: string) =>
  cards
    .list({ group: memberships.list({ user, standing: 'member' }).map(({ group }) => group) })
    .flatMap((shelf) => cards.list({ shelf: shelf._id, type: 'chapter' }).map((chapter) => ({ shelf: shelf.url, url: chapter.url })))

const members = users.walk({ order: 'username', filter: ({ _id }) => channelsOf(_id).length > 0 })
const people = [idOf('alma'), ...slice(members, 9, 10).map(({ _id }) => _id)]

const bestBelow = parse(
  'query BestBelow($url: String!) { cardByUrl(url: $url) { totalChildrenVotes(sinceDays: 100) topContentItem { _id title } } }',
)

/** By default, the user who opens the screen sends the request. `viewer` is another user who sends it instead. */
type ScreenRequest = [document: DocumentNode, variables: object, viewer?: string]

const recommended = (type: string) => (userId: string) =>
  [[GetRecommendationsForUser, { input: { userId, types: [type] } }]] as ScreenRequest[]

const screens: Record<string, (person: string, turn: number) => ScreenRequest[]> = {
  'home feed': () => [[PaginatedNewsFeed, {}]],
  'suggested posts': (userId) => [[GetRandomEngagementCardSampling, { userId }]],
  'channel picker': (_, turn) => [[ListCards, { searchQuery: searches[turn % searches.length], types: ['chapter'], skipChildren: true }]],
  'profile page': (_, turn) => [
    [UserPageSimple, { _id: people[turn % people.length] }],
    [UserFeed, { _id: people[turn % people.length] }],
  ],
  'chapter page': (person, turn) => {
    const channels = channelsOf(person)
    const { shelf, url } = channels[turn % channels.length]!
    return [
      [BooksFromShelf, { url: shelf }],
      [GetChapterChildren, { url, limit: 10, sortType: 'live', tags: [] }],
    ]
  },
  inbox: (userId) => [[GetUserMessageThreads, { userId }]],
  'best post of a book': (person, turn) => {
    const channels = channelsOf(person)
    return [[bestBelow, { url: cards.get(cards.first({ url: channels[turn % channels.length]!.url })!.parent)!.url }]]
  },
  'recommended people': recommended('USER'),
  'recommended groups': recommended('GROUP'),
  'recommended posts': recommended('CONTENT_CARD'),
  'matches in a group': (user, turn) => {
    const joined = memberships.list({ user, standing: 'member' })
    return [[DomainRecommendationsForLoggedInUser, { domain: { type: 'group', id: joined[turn % joined.length]!.group } }]]
  },
  'group analytics': (user, turn) => {
    const joined = memberships.list({ user, standing: 'member' })
    const scope = { type: 'GROUP', groupId: joined[turn % joined.length]!.group }
    const input = { engagementType: 'VOTES', aggregationType: 'USERS', scope, limit: 100 }
    return [[RunPledgeEngagementJob, { input }, idOf('ruth')]]
  },
  search: (userId, turn) => [[RunSearchJob, { input: { text: searches[turn % searches.length], limit: 10, userId } }]],
}

async function send(person: string, [document, variables, viewer = person]: ScreenRequest) {
  const response = await fetch(`http://localhost:${port}/graphql`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${createToken(viewer)}` },
    body: JSON.stringify({ query: print(document), variables }),
  })
  const { errors } = await response.json()
  if (errors) throw new Error(`${errors[0].message} (${print(document).slice(0, 60)})`)
}

const results: Record<string, number[]> = {}
for (const [name, requestsFor] of Object.entries(screens)) {
  if (!name.includes(filter)) continue
  const times: number[] = []
  for (let request = 0; request < REQUESTS; request++) {
    const person = people[request % people.length]!
    const requests = requestsFor(person, Math.floor(request / people.length))
    const start = performance.now()
    for (const each of requests) await send(person, each)
    times.push(performance.now() - start)
  }
  results[name] = times.sort((one, other) => one - other)
}
// How long sending a message blocks the server while many users are subscribed, twelve of whom receive it.
const { schema } = new QueryExecutor(buildApiSchema())
const subscribers = users.list({}, { limit: 500 }).map(({ _id }) => _id)
let delivered = 0
for (const userId of subscribers) {
  const stream = await subscribe({ schema, document: OnNewMessageOnThread, variableValues: { userId }, contextValue: new Context(userId) })
  void (async () => {
    for await (const _ of stream as AsyncIterable<unknown>) delivered += 1
  })()
}
const participants = subscribers.slice(0, 12)
const { _id: threadId } = runMutation(participants[0]!, 'createMessageThread', { input: { participants } })
results['message delivery'] = []
for (let request = 0; request < REQUESTS; request++) {
  delivered = 0
  const start = performance.now()
  runMutation(participants[request % 12]!, 'addMessage', { input: { threadId, text: 'Hello' } })
  while (delivered < participants.length) await new Promise(setImmediate)
  results['message delivery'].push(performance.now() - start)
}
results['message delivery'].sort((one, other) => one - other)
console.log(JSON.stringify(results))
await stop()

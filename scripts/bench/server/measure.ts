import { join } from 'node:path'
import { type DocumentNode, print } from 'graphql'
import { BooksFromShelf, GetChapterChildren, PaginatedNewsFeed } from 'qv-core/graphql/card/generated/queries'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import { serve } from '../../../server/http/server'
import { cards, memberships, users } from '../../../server/records'
import { fillWithSample } from '../../../server/sample'
import { fillWithCrowd } from '../../../server/sample/crowd'
import { idOf } from '../../../server/sample/story'
import { createToken } from '../../../server/session'
import { settings } from '../../../server/settings'
import { openDatabase } from '../../../server/store/database'

// Asks a server with a large community what the screens ask, and prints the times as JSON.

const REQUESTS = 100

openDatabase(join(settings.dataFolder, 'quorvane.db'))
await fillWithSample()
// A process that has written so much is no measure: the next one is.
if (fillWithCrowd(settings.crowd)) process.exit()
const { port, stop } = await serve(0)

const searches = ['river', 'bread ev', 'Ada', 'w', 'harbour tide']

/** Channels that a person may read, with the shelf that each lies on. */
const channelsOf = (user: string) =>
  cards
    .list({ group: memberships.list({ user, standing: 'member' }).map(({ group }) => group) })
    .flatMap((shelf) => cards.list({ shelf: shelf._id, type: 'chapter' }).map((chapter) => ({ shelf: shelf.url, url: chapter.url })))

const members = users.list({}, { order: 'username' }).flatMap(({ _id }) => (channelsOf(_id).length > 0 ? _id : []))
const people = [idOf('alma'), ...members.slice(10, 19)]

type Question = [document: DocumentNode, variables: object]

const screens: Record<string, (person: string, turn: number) => Question[]> = {
  'home feed': () => [[PaginatedNewsFeed, {}]],
  'a chapter’s page': (person, turn) => {
    const channels = channelsOf(person)
    const { shelf, url } = channels[turn % channels.length]!
    return [
      [BooksFromShelf, { url: shelf }],
      [GetChapterChildren, { url, limit: 10, sortType: 'live', tags: [] }],
    ]
  },
  'an inbox': (userId) => [[GetUserMessageThreads, { userId }]],
  'a search': (userId, turn) => [[RunSearchJob, { input: { text: searches[turn % searches.length], limit: 10, userId } }]],
}

async function ask(person: string, [document, variables]: Question) {
  const response = await fetch(`http://localhost:${port}/graphql`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${createToken(person)}` },
    body: JSON.stringify({ query: print(document), variables }),
  })
  const { errors } = await response.json()
  if (errors) throw new Error(errors[0].message)
}

const results: Record<string, number[]> = {}
for (const [name, questionsOf] of Object.entries(screens)) {
  const times: number[] = []
  for (let request = 0; request < REQUESTS; request++) {
    const person = people[request % people.length]!
    const questions = questionsOf(person, Math.floor(request / people.length))
    const start = performance.now()
    for (const question of questions) await ask(person, question)
    times.push(performance.now() - start)
  }
  results[name] = times.sort((one, other) => one - other)
}
console.log(JSON.stringify(results))
await stop()

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { createAccount } from '../account/accounts'
import { Context } from '../api/context'
import { runMutation } from '../api/runMutation'
import { buildApiSchema } from '../api/schema'
import { bookOf } from '../group/shelf'
import { setStanding } from '../group/standing'
import { QueryExecutor } from '../http/execution'
import { groupNamed } from '../sample/groups'
import { idOf, runAs } from '../sample/timeline'
import { settings } from '../settings'
import { db, openDatabase, Statement } from '../store/database'
import { cards } from '../store/records'
import { operations } from '../testing/allOperations'
import { ask } from '../testing/api'
import { column, openMarkedData, tables } from '../testing/markedData'

// One member posts anonymously, and all queries are run. Then the database is changed so that another member is the author, and the queries
// run again. A query whose result differs reveals who the author is.

let reader: string
let authors: string[]
let execution: QueryExecutor
/** Ids of the records from before the anonymous posts, by table. */
let earlierIds: Map<string, Set<string>>

const file = () => join(settings.dataFolder, 'a.db')

function writeAnonymously(author: string) {
  const channelsUrl = bookOf(groupNamed('river-commons'), 'CHANNELS')!.url
  const post = (who: string, input: object) => cards.get(runMutation(who, 'attachedCard', { input })._id)!
  const { _id } = runAs('noor', 'attachedChapter', { input: { parentUrl: channelsUrl, title: 'Whispers' } })
  const parentUrl = cards.get(_id)!.url
  runAs('noor', 'updateCard', { input: { cardID: _id, displaySocialHeaders: false, allowPostbox: true } })

  const textPost = post(author, { parentUrl, type: 'text', title: 'The treasurer', body: 'He is never there' })
  runMutation(author, 'attachedChapter', { input: { parentUrl: textPost.url, title: 'What else I know' } })
  const comment = runMutation(reader, 'addComment', { input: { streamId: textPost.url, body: 'Since when?' } })
  runMutation(author, 'addComment', { input: { streamId: textPost.url, body: 'Since May', parentId: comment._id } })
  post(author, { parentUrl, type: 'event', title: 'We meet without him' })

  const task = post(author, { type: 'task', title: 'Ask him' })
  const pledge = post(author, { type: 'pledge', title: 'We all ask him', aliases: [{ type: 'pledge', url: task.url }] })
  post(author, { parentUrl, type: 'mobilization', mobilizationSettings: { efforts: [{ type: 'PLEDGE', url: pledge.url }] } })
  const posting = post(author, { type: 'posting', title: 'A new treasurer', postingSettings: { status: 'OPEN' } })
  post(author, { parentUrl, type: 'mobilization', mobilizationSettings: { efforts: [{ type: 'POSTING', url: posting.url }] } })
  const application = runMutation(reader, 'applyToPosting', { input: { url: posting.url } })
  runMutation(author, 'updateApplicationStatus', { appId: application._id, status: 'ACCEPTED' })
}

/** Replaces the first author with the second in all records except the earlier ones. */
function replaceAuthor() {
  const replaced = (text: string) => `replace(replace(${text}, '${authors[0]}', '${authors[1]}'), 'Quiet One', 'Quiet Two')`
  for (const table of tables()) {
    const names = column(`SELECT name FROM pragma_table_info('${table}')`)
    const changes = names.map((name) => `"${name}" = CASE typeof("${name}") WHEN 'text' THEN ${replaced(`"${name}"`)} ELSE "${name}" END`)
    const ids = JSON.stringify([...(earlierIds.get(table) ?? [])])
    new Statement(`UPDATE "${table}" SET ${changes.join(', ')} WHERE _id NOT IN (SELECT value FROM json_each(?))`).run([ids])
  }
  openDatabase(file())
}

/** The results that the reader gets from all queries. */
async function queryResults(): Promise<[query: string, result: string][]> {
  const queries = operations('query', execution.schema, authors[0]!).flatMap(({ name, text, variables }) =>
    variables.map(async (values): Promise<[string, string]> => {
      const result = await execution.execute({ query: text, variables: values }, new Context(reader))
      return [`${name} ${JSON.stringify(values)}`, JSON.stringify(result)]
    }),
  )
  return Promise.all(queries)
}

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'anonymous-'))
  await openMarkedData()
  execution = new QueryExecutor(buildApiSchema())
  const memberNamed = (full_name: string) => {
    const { _id } = createAccount({ type: 'normal', username: full_name.replace(' ', ''), profile: { full_name } })
    setStanding(groupNamed('river-commons'), _id, 'member')
    return _id
  }
  reader = memberNamed('A Reader')
  authors = [memberNamed('Quiet One'), memberNamed('Quiet Two')]
  earlierIds = new Map(tables().map((table) => [table, new Set(column(`SELECT _id FROM "${table}"`))]))
  writeAnonymously(authors[0]!)
  db().exec(`VACUUM INTO '${file()}'`)
  openDatabase(file())
}, 60_000)
afterAll(() => rm(settings.dataFolder, { recursive: true }))

test('no query reveals the author of an anonymous post', async () => {
  const first = await queryResults()
  replaceAuthor()
  const second = new Map(await queryResults())
  const differences = first.flatMap(([query, result]) => {
    const other = second.get(query)!
    const index = [...result].findIndex((character, position) => other[position] !== character)
    return index < 0 ? [] : `${query} returns ${result.slice(Math.max(index - 100, 0), index + 50)}`
  })
  expect(differences).toEqual([])
  // Admins of the chapter do see the author.
  const { cardByUrl } = await ask(idOf('noor'), SingleCardByURL, { url: 'the-treasurer' })
  expect(cardByUrl!.author!.profile!.full_name).toBe('Quiet Two')
})

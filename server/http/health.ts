import { rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { hasDiskSpace } from '../files/diskSpace'
import { logError } from '../log'
import { isMailStuck } from '../mail/delivery'
import { settings } from '../settings'
import { Statement } from '../store/database'
import { send } from './body'
import type { Handler } from './handler'

/** How long a result is cached, in ms. */
const CACHE_TIME = 5000
/** What the disk check writes. It is as large as a small upload. */
const SAMPLE = Buffer.alloc(100_000)

async function writeSample() {
  const file = join(settings.dataFolder, 'health')
  await writeFile(file, SAMPLE).finally(() => rm(file, { force: true }))
  return true
}

const rewriteRecord = () => new Statement('UPDATE users SET data = data WHERE rowid = (SELECT min(rowid) FROM users)').run().changes === 1

const CHECKS: [problem: string, check: () => boolean | Promise<boolean>][] = [
  ['The disk is full or not writable.', async () => (await hasDiskSpace()) && writeSample()],
  ['The database is not writable.', rewriteRecord],
  ['No email has been sent for an hour.', () => !isMailStuck()],
]

async function findProblems(): Promise<string[]> {
  const problems: string[] = []
  for (const [problem, check] of CHECKS) {
    const isOk = await (async () => check())().catch((error: unknown) => logError('/health', error))
    if (!isOk) problems.push(problem)
  }
  return problems
}

let cachedProblems: Promise<string[]> | undefined

/** The health check for monitoring tools: status 200, or 503 with a list of problems. */
export const reportHealth: Handler = async (request, response) => {
  if (!cachedProblems) {
    cachedProblems = findProblems()
    setTimeout(() => {
      cachedProblems = undefined
    }, CACHE_TIME).unref()
  }
  const problems = await cachedProblems
  const headers = { 'Content-Type': 'text/plain', 'Cache-Control': 'no-store' }
  return send(request, response, problems.join('\n') || 'All well', headers, problems.length > 0 ? 503 : 200)
}

import { rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { isMailStuck } from '../delivery'
import { hasRoom } from '../files/room'
import { logError } from '../log'
import { settings } from '../settings'
import { Statement } from '../store/database'
import { send } from './exchange'
import type { Handler } from './handler'

/** An answer holds for some seconds, however many ask. */
const HOLDS = 5000
/** As much as a small file that somebody sends. */
const SAMPLE = Buffer.alloc(100_000)

async function writeSample() {
  const file = join(settings.dataFolder, 'health')
  await writeFile(file, SAMPLE).finally(() => rm(file, { force: true }))
  return true
}

const rewriteRecord = () => new Statement('UPDATE users SET data = data WHERE rowid = (SELECT min(rowid) FROM users)').run().changes === 1

/** What people need of this server, and what to say when it fails. */
const CHECKS: [sentence: string, check: () => boolean | Promise<boolean>][] = [
  ['The disk is full or takes no files.', async () => (await hasRoom()) && writeSample()],
  ["The database can't be written.", rewriteRecord],
  ['No mail has left for an hour.', () => !isMailStuck()],
]

async function findTroubles(): Promise<string[]> {
  const found: string[] = []
  for (const [sentence, check] of CHECKS) {
    const isWell = await (async () => check())().catch((error: unknown) => logError('/health', error))
    if (!isWell) found.push(sentence)
  }
  return found
}

let troubles: Promise<string[]> | undefined

/** For whatever watches over the server. */
export const tellHealth: Handler = async (request, response) => {
  if (!troubles) {
    troubles = findTroubles()
    setTimeout(() => {
      troubles = undefined
    }, HOLDS).unref()
  }
  const found = await troubles
  const headers = { 'Content-Type': 'text/plain', 'Cache-Control': 'no-store' }
  return send(request, response, found.join('\n') || 'All well', headers, found.length > 0 ? 503 : 200)
}

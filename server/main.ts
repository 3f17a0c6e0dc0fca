import { chmodSync, existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { isMainThread } from 'node:worker_threads'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { backUp, DATABASE, isSound, restore } from './backup'
import { followTime } from './commerce/localClock'
import { followExpiry } from './commerce/paymentNotices'
import { closePost, openPost } from './delivery'
import { runErrands } from './errands'
import { removeUnfinished } from './files/store'
import { releaseOwner, welcomeOwner } from './foundation/owner'
import { tellUnmade } from './foundation/unmade'
import { serve } from './http/server'
import { logError } from './log'
import { read, startReaders } from './readerThreads'
import { users } from './records'
import { demand, Refusal } from './refusal'
import { fillWithSample } from './sample'
import { isSampleTown, sampleAccounts } from './sample/accounts'
import { fillWithCrowd } from './sample/crowd'
import { giveUp, isLocal, playsPayments, settings } from './settings'
import { SITE_NAME } from './siteName'
import { claimFolder, closeDatabase, db, openDatabase, openForReading } from './store/database'

// What people tell this server is for no other user of the machine.
if (isMainThread) process.umask(0o077)

const { dataFolder, owner, formerOwner } = settings
const DAMAGED = `The data in ${dataFolder} is damaged. Please bring back a copy: npm run restore.`

async function openData() {
  claimFolder(dataFolder)
  const file = join(dataFolder, DATABASE)
  demand(!existsSync(file) || isSound(file), DAMAGED)
  openDatabase(file)
  // An earlier version left them open.
  for (const name of readdirSync(dataFolder)) if (/^(quorvane\.db|files)/.test(name)) chmodSync(join(dataFolder, name), 0o700)
  await removeUnfinished()
}

/** The sample people's password stands in the log, and their letters on a page: nobody else may reach them, whatever has gone wrong. */
function demandOwnTown() {
  const beginning = 'A town of your own begins with OWNER=you@example.org'
  demand(!isSampleTown(), `${dataFolder} holds the sample town, which is for this machine alone. ${beginning} and another DATA_FOLDER.`)
  demand(owner || users.count() > 0, `There is no town in ${dataFolder}. If there should be one, is its disk there? ${beginning}.`)
  demand(settings.mail || isLocal(), 'Nobody gets into a town without its letters. Please set MAIL_URL and MAIL_FROM.')
}

/** Whoever runs a server gives it ten seconds to end, or more. */
const PATIENCE = 9000

/** What has begun is finished; whoever asks for more finds the next server. */
function endWith(stop: () => Promise<void>) {
  let isEnding = false
  const end = async () => {
    if (isEnding) return
    isEnding = true
    await Promise.race([stop().then(closePost), setTimeout(PATIENCE)])
    db().exec('PRAGMA wal_checkpoint(TRUNCATE)')
    closeDatabase()
    process.exit()
  }
  process.on('SIGTERM', end).on('SIGINT', end)
}

/** By then the first page has all its answers. */
const FIRST_PAGE = 3000

async function start() {
  await openData()
  if (owner || !isLocal()) demandOwnTown()
  else await fillWithSample()
  if (settings.crowd) fillWithCrowd(settings.crowd)
  openPost()
  const link = owner && welcomeOwner(owner)
  if (formerOwner) releaseOwner(formerOwner)
  const { server, port, stop } = await serve()
  endWith(stop)
  // They take the processor for a moment: the first page is there before.
  server.once('request', () => void setTimeout(FIRST_PAGE).then(() => startReaders(new URL(import.meta.url))))
  void runErrands()
  if (playsPayments()) followTime()
  if (settings.paymentAccount) followExpiry()
  const here = `http://localhost:${port}`
  const { rootUrl, mail } = settings
  const lines = [
    `${SITE_NAME} is at ${isLocal() ? here : rootUrl}`,
    link && `${owner} looks after everything, and makes the account theirs with this link:\n  ${link}`,
    isLocal() && !mail && `Mail and SMS end at ${here}/outbox`,
    playsPayments() && `Subscriptions are paid at ${here}/payments`,
    settings.paymentAccount &&
      !APP_CONFIG.public.stripe?.client_api_key &&
      'Nobody can pay yet: the client was built without the public key of the payment service, as docs/operating.md tells.',
    ...(isLocal() && !owner ? [] : tellUnmade()),
    ...sampleAccounts(),
  ]
  console.log(lines.filter(Boolean).join('\n'))
}

const commands: Record<string, (folder?: string) => void> = { backup: backUp, restore }
const [, , command = '', folder] = process.argv

/** What whoever starts the server can do something about; everything else is ours to mend. */
function sentenceFor(error: unknown): string | undefined {
  const { code = '', message } = error as NodeJS.ErrnoException
  const { host, port } = settings
  if (error instanceof Refusal) return message
  if (code === 'EADDRINUSE') return `Port ${port} is in use. Another one is chosen with PORT=${port + 1}.`
  if (/^(EADDRNOTAVAIL|ENOTFOUND)$/.test(code) || (code === 'EACCES' && /listen/.test(message)))
    return `The server can't listen at ${host}, port ${port}.`
  if (code === 'SQLITE_BUSY') return `The data folder ${dataFolder} is in use by another server.`
  if (/^SQLITE_(NOTADB|CORRUPT)/.test(code)) return DAMAGED
  const place = command === 'backup' ? 'The copy' : `The data folder ${dataFolder}`
  if (code === 'ENOSPC' || /disk is full/.test(message)) return `${place} can't be written: the disk is full.`
  if (/^(EACCES|EPERM|EROFS|EEXIST|ENOTDIR)$/.test(code) || /readonly|ConnectionFailed/.test(message)) return `${place} can't be written.`
  return undefined
}

// What nobody waits for, such as the removal of a file, ends no server.
process.on('uncaughtException', (error) => logError('In passing', error))

function startReading() {
  openForReading(join(dataFolder, DATABASE))
  read()
}

try {
  await (isMainThread ? (commands[command] ?? start) : startReading)(folder)
} catch (error) {
  const sentence = sentenceFor(error)
  if (!sentence) logError(command || 'The start', error)
  giveUp(sentence ?? 'The server has ended.')
}

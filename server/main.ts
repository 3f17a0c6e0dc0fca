import { chmodSync, existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { isMainThread } from 'node:worker_threads'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { startExpiryChecks } from './commerce/paymentWebhook'
import { startRenewals } from './commerce/simulatedRenewals'
import { ensure, isDiskFull, UserError } from './errors'
import { removeUnfinished } from './files/fileStore'
import { startServer } from './http/server'
import { logError, logInfo } from './log'
import { startDelivery, stopDelivery } from './mail/delivery'
import { fillWithSample } from './sample'
import { isSampleInstance, sampleAccounts } from './sample/accounts'
import { fillWithCrowd } from './sample/crowd'
import { runJobs } from './scheduling/backgroundJobs'
import { runReader, startReaders, stopReaders } from './scheduling/readerThreads'
import { exitWith, isLocal, isPaymentSimulated, isThisMachine, settings } from './settings'
import { listMissingSetup } from './setup/missingSetup'
import { addOwner, removeOwner } from './setup/owner'
import { SITE_NAME } from './siteName'
import { backUp, DATABASE_FILE, isIntact, restore } from './store/backup'
import { claimFolder, closeDatabase, db, openDatabase, openForReading } from './store/database'
import { users } from './store/records'

// Files that the server creates must not be readable by other users of the machine.
if (isMainThread) process.umask(0o077)

const { dataFolder, owner, formerOwner } = settings
const DAMAGED = `The data in ${dataFolder} is damaged. Please restore a backup: npm run restore.`

async function openInstance() {
  claimFolder(dataFolder)
  const file = join(dataFolder, DATABASE_FILE)
  ensure(!existsSync(file) || isIntact(file), DAMAGED)
  openDatabase(file)
  // Earlier versions created these files with open permissions.
  for (const name of readdirSync(dataFolder)) if (/^(quorvane\.db|files)/.test(name)) chmodSync(join(dataFolder, name), 0o700)
  await removeUnfinished()
}

/** The sample accounts' password is in the log and their emails are shown on a page, so a public instance must never open sample data. */
function ensureOwnInstance() {
  const hint = 'To start your own community, set OWNER=you@example.org'
  ensure(!isSampleInstance(), `${dataFolder} holds the sample data, which is for this machine only. ${hint} and another DATA_FOLDER.`)
  ensure(owner || users.count() > 0, `There is no data in ${dataFolder}. If there should be, check that its disk is mounted. ${hint}.`)
  ensure(settings.mail || isLocal(), 'Nobody can sign up without receiving emails. Please set MAIL_URL and MAIL_FROM.')
}

/** In ms. Process managers kill a server after ten seconds or more. */
const SHUTDOWN_TIMEOUT = 9000

/** Finishes the requests in progress before the process exits. */
function stopOnSignal(stop: () => Promise<void>) {
  let isStopping = false
  const shutDown = async () => {
    if (isStopping) return
    isStopping = true
    await Promise.race([stop().then(stopDelivery).then(stopReaders), setTimeout(SHUTDOWN_TIMEOUT)])
    db().exec('PRAGMA wal_checkpoint(TRUNCATE)')
    closeDatabase()
    process.exit()
  }
  process.on('SIGTERM', shutDown).on('SIGINT', shutDown)
}

/** In ms. The first page loads before the reader threads start and take processor time. */
const FIRST_PAGE_TIME = 3000

async function start() {
  await openInstance()
  if (owner || !isLocal()) ensureOwnInstance()
  else {
    if (users.count() === 0) logInfo('Creating the sample data. This takes a few seconds.')
    await fillWithSample()
  }
  if (settings.crowd) fillWithCrowd(settings.crowd)
  startDelivery()
  const link = owner && addOwner(owner)
  if (formerOwner) removeOwner(formerOwner)
  const { server, port, stop } = await startServer()
  stopOnSignal(stop)
  server.once('request', () => void setTimeout(FIRST_PAGE_TIME).then(() => startReaders(new URL(import.meta.url))))
  void runJobs()
  if (isPaymentSimulated()) startRenewals()
  if (settings.paymentAccount) startExpiryChecks()
  const { rootUrl, mail } = settings
  // With PORT=0, the port is only known now.
  const address = isLocal() && settings.port === 0 ? `http://localhost:${port}` : rootUrl
  const lines = [
    `${SITE_NAME} is at ${address}`,
    link && `${owner} is the super admin, and can claim the account with this link:\n  ${link}`,
    isLocal() && !mail && `Emails and text messages are shown at ${address}/outbox`,
    isPaymentSimulated() && `Subscription payments are simulated at ${address}/payments`,
    settings.paymentAccount &&
      !APP_CONFIG.public.stripe?.client_api_key &&
      'Nobody can pay yet: the client was built without the public key of the payment service. See "Payments" in docs/operating.md.',
    isLocal() &&
      !isThisMachine({ hostname: settings.host }) &&
      'Anyone who can reach this server can read its emails at /outbox, also from other machines. For a public community, set ROOT_URL.',
    // GraphQL validates values twice in development mode.
    !isLocal() &&
      process.env.NODE_ENV !== 'production' &&
      'Queries take longer than necessary: please add Environment=NODE_ENV=production to the service.',
    ...(isLocal() && !owner ? [] : listMissingSetup()),
    ...sampleAccounts(),
  ]
  console.log(lines.filter(Boolean).join('\n'))
}

const commands: Record<string, (folder?: string) => void> = { backup: backUp, restore }
const [, , command = '', folder] = process.argv

/** A message for errors that the operator can fix. Everything else is a bug. */
function explainError(error: unknown): string | undefined {
  const { code = '', message } = error as NodeJS.ErrnoException
  const { host, port } = settings
  if (error instanceof UserError) return message
  if (code === 'EADDRINUSE') return `Port ${port} is in use. Choose another one with PORT=${port + 1}.`
  if (/^(EADDRNOTAVAIL|ENOTFOUND)$/.test(code) || (code === 'EACCES' && /listen/.test(message)))
    return `The server can't listen at HOST=${host}, PORT=${port}.`
  if (code === 'SQLITE_BUSY') return `The data folder ${dataFolder} is in use by another server.`
  if (/^SQLITE_(NOTADB|CORRUPT)/.test(code)) return DAMAGED
  const target = command === 'backup' ? 'The backup' : `The data folder ${dataFolder}`
  if (isDiskFull(error)) return `${target} can't be written: the disk is full.`
  if (/^(EACCES|EPERM)$/.test(code)) return `${target} can't be written. Some of its files may belong to another user of this machine.`
  if (/^(EROFS|EEXIST|ENOTDIR)$/.test(code) || /readonly|ConnectionFailed/.test(message)) return `${target} can't be written.`
  return undefined
}

// A failure in work that no request waits for, such as deleting a file, must not stop the server.
process.on('uncaughtException', (error) => logError('Uncaught exception', error))

function startReader() {
  openForReading(join(dataFolder, DATABASE_FILE))
  runReader()
}

try {
  await (isMainThread ? (commands[command] ?? start) : startReader)(folder)
} catch (error) {
  const sentence = explainError(error)
  if (!sentence) logError(command || 'Start-up', error)
  exitWith(sentence ?? 'The server has stopped.')
}

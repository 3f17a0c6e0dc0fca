// Finds module variables in the server that hold state. The server runs in several threads, each of which has its own copy of such a
// variable, so shared state belongs in the database. Variables that may differ between threads are listed in `KNOWN_STATE`.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseSync } from 'vite'

/** The names of the variables, by file in `server`. */
const KNOWN_STATE = {
  // Filled when a thread starts, so they are equal in all threads.
  'search/searchIndex.ts': 'fillers statements',
  'store/collection.ts': 'cacheEvictors allWatchers',

  // Only used in the writer.
  'scheduling/backgroundJobs.ts': 'handlers running',
  'account/login.ts': 'idempotencyCache',
  'account/password.ts': 'hashingQueue',
  'limits/rateLimits.ts': 'trustedCallers',
  'card/index.ts': 'previewQueue',
  'commerce/paymentVendor.ts': 'connection',
  'commerce/hostedPayments.ts': 'syncQueue',
  'mail/delivery.ts': 'isRunning inProgress outage reportedRecipients loggedAt',
  'api/events.ts': 'listeners',
  'files/pictureJobs.ts': 'pictureQueue idle',
  'search/indexContent.ts': 'outdated',
  'files/pictures.ts': 'inProgress',
  'files/references.ts': 'statements',
  'http/caller.ts': 'isProxyWarningLogged',
  'http/clientFiles.ts': 'cachedFiles',
  'http/health.ts': 'cachedProblems',
  'http/memoryQuota.ts': 'quotas totalBytes requests',
  'mail/transports.ts': 'transport',
  'external/pushMessages.ts': 'accessToken',
  'external/translations.ts': 'cache',
  'scheduling/readerThreads.ts': 'running idle readerQueue',
  'store/timestamp.ts': 'last',

  // Each thread has its own database connection, queue and clock.
  'log.ts': 'diskFullLoggedAt',
  'api/context.ts': 'queryQueue nonTransactional',
  'store/database.ts': 'database stopCheckpoints lock openListeners closeListeners checkpoint rollbackSteps commitSteps',
  'store/readSnapshot.ts': 'lastChange changesSince',
  'store/readTimeout.ts': 'deadline',
  'store/writer.ts': 'isWriterNeeded',
  'scheduling/FairQueue.ts': 'backgroundQueue messageQueue',
  'scheduling/workClock.ts': 'sharedPace paceCell pace timeAtUpdate updatedAt trackedThreads busyTime cpuTime',
}

/** Classes whose instances hold no state, or keep it in the database. */
const STATELESS = /^(Collection|Statement|RateLimiter|AsyncLocalStorage|BlockList|Intl|URL|RegExp|Date|Error)$/

/** Whether the value of an expression can be changed later. */
function isMutable(node) {
  if (!node || typeof node !== 'object' || /Function/.test(node.type)) return false
  if (node.type === 'ArrayExpression' && node.elements.length === 0) return true
  if (node.type === 'NewExpression') {
    const { name } = node.callee.object ?? node.callee
    const isLookupTable = /^(Map|Set)$/.test(name) && node.arguments.length > 0
    if (!isLookupTable && !STATELESS.test(name)) return true
  }
  return Object.values(node).some((each) => (Array.isArray(each) ? each.some(isMutable) : isMutable(each)))
}

/** The names that a declaration introduces: one, or several for `const { a, b } = …`. */
const declaredNames = ({ name, properties }) => (name ? [name] : properties.map(({ value }) => value.name))
/** Variables that are named like constants are never modified. */
const isConstant = (name) => /^[A-Z_]+$/.test(name)

const folder = fileURLToPath(new URL('../server/', import.meta.url))
const isServerCode = (file) => /\.ts$/.test(file) && !/\.test\.ts$|^(sample|testing)\//.test(file)
const files = readdirSync(folder, { recursive: true })
  .map((path) => path.replaceAll('\\', '/'))
  .filter(isServerCode)

const variableProblems = files.flatMap((file) => {
  const stateful = parseSync(file, readFileSync(join(folder, file), 'utf8'))
    .program.body.map((statement) => statement.declaration ?? statement)
    .filter(({ type }) => type === 'VariableDeclaration')
    .flatMap(({ kind, declarations }) => declarations.filter(({ init }) => kind === 'let' || isMutable(init)))
    .flatMap(({ id }) => declaredNames(id))
    .filter((name) => !isConstant(name))
  const known = KNOWN_STATE[file]?.split(' ') ?? []
  return [
    ...stateful
      .filter((name) => !known.includes(name))
      .map(
        (name) =>
          `server/${file}: "${name}" can change, but each server thread has its own copy. Store it in the database. If the copies may differ, add it to KNOWN_STATE in scripts/checkThreads.mjs.`,
      ),
    ...known
      .filter((name) => !stateful.includes(name))
      .map((name) => `server/${file} has no variable "${name}" that can change. Remove it from KNOWN_STATE in scripts/checkThreads.mjs.`),
  ]
})
const fileProblems = Object.keys(KNOWN_STATE)
  .filter((file) => !files.includes(file))
  .map((file) => `server/${file} doesn't exist. Remove it from KNOWN_STATE in scripts/checkThreads.mjs.`)
const problems = [...variableProblems, ...fileProblems]
for (const problem of problems) console.error(problem)
process.exitCode = problems.length > 0 ? 1 : 0

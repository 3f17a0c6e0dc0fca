// The server answers in several threads, and what a module keeps in a variable, each of them has for itself. What it knows
// belongs into the database. Whoever adds such a variable thinks of that, and names it here.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseSync } from 'vite'

const THOUGHT_OF = {
  // Filled while the modules load: the same everywhere.
  'errands.ts': 'kinds running',
  'search/searchIndex.ts': 'fillers statements',
  'store/collection.ts': 'forgetters generalWatchers',

  // Only the writer comes there.
  'account/login.ts': 'firstAnswers',
  'account/password.ts': 'turns',
  'brake.ts': 'known',
  'card/index.ts': 'previews',
  'commerce/paymentVendor.ts': 'connection',
  'delivery.ts': 'isOpen onTheirWay trouble unreached toldAt',
  'events.ts': 'listeners',
  'files/pictureJobs.ts': 'turns idle',
  'files/pictures.ts': 'beingMade',
  'files/uses.ts': 'statements',
  'http/caller.ts': 'isProxyNoted',
  'http/client.ts': 'kept',
  'http/health.ts': 'troubles',
  'http/held.ts': 'shares all requests',
  'outside/carriers.ts': 'transport',
  'outside/pushMessages.ts': 'access',
  'outside/translations.ts': 'answers',
  'readerThreads.ts': 'running idle turns',
  'store/moment.ts': 'last',

  // Each thread has a connection to the database, answers one after the other, and looks at the clock.
  'context.ts': 'asking stepwise',
  'store/database.ts': 'database stopMoving lock opened closed moving undo afterwards',
  'store/reading.ts': 'known changesSince',
  'store/readingTime.ts': 'end',
  'store/writer.ts': 'isForWriter',
  'turns.ts': 'background',
  'workClock.ts': 'clock shared pace told since threads active user system',
}

/** What is made anew and holds nothing, or holds it in the database. */
const KEEPS_NOTHING = /^(Collection|Statement|Brake|AsyncLocalStorage|BlockList|Intl|URL|RegExp|Date|Error)$/

/** Whether something can be put into a value later on. */
function keeps(node) {
  if (!node || typeof node !== 'object' || /Function/.test(node.type)) return false
  if (node.type === 'ArrayExpression' && node.elements.length === 0) return true
  if (node.type === 'NewExpression') {
    const { name } = node.callee.object ?? node.callee
    const isTable = /^(Map|Set)$/.test(name) && node.arguments.length > 0
    if (!isTable && !KEEPS_NOTHING.test(name)) return true
  }
  return Object.values(node).some((each) => (Array.isArray(each) ? each.some(keeps) : keeps(each)))
}

const namesIn = ({ name, properties }) => (name ? [name] : properties.map(({ value }) => value.name))
/** Nobody writes into a constant. */
const isConstant = (name) => /^[A-Z_]+$/.test(name)

const folder = fileURLToPath(new URL('../server/', import.meta.url))
const isServed = (file) => /\.ts$/.test(file) && !/\.test\.ts$|^(sample|strangers)\/|^testing\.ts$/.test(file)
const files = readdirSync(folder, { recursive: true })
  .map((path) => path.replaceAll('\\', '/'))
  .filter(isServed)

const faults = files.flatMap((file) => {
  const found = parseSync(file, readFileSync(join(folder, file), 'utf8'))
    .program.body.map((statement) => statement.declaration ?? statement)
    .filter(({ type }) => type === 'VariableDeclaration')
    .flatMap(({ kind, declarations }) => declarations.filter(({ init }) => kind === 'let' || keeps(init)))
    .flatMap(({ id }) => namesIn(id))
    .filter((name) => !isConstant(name))
  const known = THOUGHT_OF[file]?.split(' ') ?? []
  return [
    ...found.filter((name) => !known.includes(name)).map((name) => `server/${file} keeps ${name}, which each thread has for itself`),
    ...known
      .filter((name) => !found.includes(name))
      .map((name) => `server/${file} keeps no ${name}: scripts/checkThreads.mjs needn't name it`),
  ]
})
const gone = Object.keys(THOUGHT_OF).filter((file) => !files.includes(file))
for (const fault of [...faults, ...gone.map((file) => `There is no server/${file}`)]) console.error(fault)
process.exitCode = faults.length + gone.length > 0 ? 1 : 0

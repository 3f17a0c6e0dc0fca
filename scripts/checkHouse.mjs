// Holds the rules by which the rooms of the house lean on each other, as docs/architecture.md tells them.
import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseSync } from 'vite'

/** From the ground up: a room uses those before it, and those on its own floor. */
const FLOORS = [
  ['qv-core/graphql'],
  ['qv-core/rules'],
  ['qv-core/utilities'],
  ['qv-core/config'],
  ['qv-core/client', 'qv-core/services'],
  ['qv-web/ui/dsc', 'editor'],
  ['qv-web/ui/components'],
  ['qv-web/ui/pages'],
  ['qv-web/app'],
]
/** They stand on nothing, so that everybody may use them. */
const FOR_ALL = ['qv-core/services/logger', 'qv-core/services/phoneShell']
/** What the server shares with the client. */
const FOR_SERVER = ['server', 'qv-core/graphql', 'qv-core/rules', 'qv-core/config', 'editor/document/reading']
/** What one file alone uses, for all others: an upload that a form doesn't know of would be lost. */
const KEEPERS = { 'qv-core/services/files/filestackClient': 'qv-web/ui/dsc/upload/uploads.ts' }

const root = fileURLToPath(new URL('..', import.meta.url))
const isIn = (file, folders) => folders.some((folder) => file === folder || file.startsWith(`${folder}/`))
const floorOf = (file) => FLOORS.findIndex((rooms) => isIn(file, rooms))
const featureOf = (file) => file.match(/^qv-web\/ui\/(?:components|pages)\/([^/]+)\//)?.[1]
const isDoor = (file) => /^qv-web\/ui\/components\/[^/]+\/screens\.tsx$/.test(file)
const isTest = (file) => /\.(test|design)\.tsx?$/.test(file)

/** What a file imports, by paths from the root that bear no ending. */
function importsOf(file) {
  const text = readFileSync(join(root, file), 'utf8')
  const { staticImports, dynamicImports } = parseSync(file, text).module
  const pathOf = (address) =>
    (address.startsWith('.') ? relative(root, join(root, dirname(file), address)) : address).replace(/\.tsx?$/, '')
  return {
    now: staticImports.map(({ moduleRequest, entries }) => ({
      path: pathOf(moduleRequest.value),
      isType: entries.length > 0 && entries.every(({ isType }) => isType),
    })),
    later: dynamicImports.map(({ moduleRequest }) => ({
      path: pathOf(text.slice(moduleRequest.start + 1, moduleRequest.end - 1)),
      // `import('./Form')` opens the file's screen; `(await import('./Form')).row` only takes a piece of it.
      isScreen: text[moduleRequest.end + 1] !== ')',
    })),
  }
}

const files = ['qv-core', 'qv-web', 'editor', 'server']
  .flatMap((room) => readdirSync(join(root, room), { recursive: true }).map((path) => join(room, path).replaceAll('\\', '/')))
  .filter((file) => /\.tsx?$/.test(file) && !file.includes('/generated/') && !isTest(file))
const imports = new Map(files.map((file) => [file, importsOf(file)]))

const behindDoors = new Map(
  files.filter(isDoor).flatMap((door) =>
    imports
      .get(door)
      .later.filter(({ isScreen }) => isScreen)
      .map(({ path }) => [path, door]),
  ),
)

function faultOf(file, { path, isType }) {
  if (isIn(file, ['server'])) return /^(qv-|editor|server)/.test(path) && !isIn(path, FOR_SERVER) && 'the server shares no such thing'
  if (isIn(path, ['server'])) return 'the client reaches the server only through its API'
  if (isDoor(file) && !isType && !path.endsWith('/lazyScreen')) return 'a door loads everything on first use'
  if (path in KEEPERS && !isType && KEEPERS[path] !== file) return `this is used through ${KEEPERS[path]}`
  if (floorOf(path) > floorOf(file) && !FOR_ALL.includes(path)) return 'this leans back'
  const door = behindDoors.get(path)
  return door && !isType && featureOf(path) !== featureOf(file) && `this opens through ${door}`
}

const faults = files.flatMap((file) => {
  const { now, later } = imports.get(file)
  const leaning = [...now, ...later.map(({ path }) => ({ path, isType: true }))]
  return leaning.flatMap((each) => {
    const fault = faultOf(file, each)
    return fault ? [`${file} imports ${each.path}: ${fault}`] : []
  })
})
for (const fault of faults) console.error(fault)
console.log(`${files.length} files, ${faults.length} lean the wrong way`)
process.exitCode = faults.length > 0 ? 1 : 0

// Checks the import rules that docs/architecture.md describes.
import { readdirSync, readFileSync } from 'node:fs'
import { join, posix } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseSync } from 'vite'

/** From lowest to highest. A folder may import from lower layers and from its own. */
const LAYERS = [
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
/** All layers may import these modules, because they have no static imports except each other. */
const SHARED_BY_ALL = ['qv-core/services/logger', 'qv-core/services/phoneShell']
/** Folders from which the server may import. */
const SHARED_WITH_SERVER = ['server', 'qv-core/graphql', 'qv-core/rules', 'qv-core/config', 'editor/document/parsing']
/** Modules that only one file may import. All uploads go through `uploads.ts`, so that forms wait for them. */
const ONLY_IMPORTERS = { 'qv-core/services/files/filestackClient': 'qv-web/ui/dsc/upload/uploads.ts' }

const root = fileURLToPath(new URL('..', import.meta.url))
const isIn = (file, folders) => folders.some((folder) => file === folder || file.startsWith(`${folder}/`))
const layerOf = (file) => LAYERS.findIndex((folders) => isIn(file, folders))
const featureOf = (file) => file.match(/^qv-web\/ui\/(?:components|pages)\/([^/]+)\//)?.[1]
const isEntryPoint = (file) => /^qv-web\/ui\/components\/[^/]+\/screens\.tsx$/.test(file)
const isTest = (file) => /\.(test|demo)\.tsx?$/.test(file)

/** The imports of a file, as paths from the root without extension. */
function importsOf(file) {
  const text = readFileSync(join(root, file), 'utf8')
  const { staticImports, dynamicImports } = parseSync(file, text).module
  const pathOf = (url) => (url.startsWith('.') ? posix.join(file, '..', url) : url).replace(/\.tsx?$/, '')
  return {
    immediate: staticImports.map(({ moduleRequest, entries }) => ({
      path: pathOf(moduleRequest.value),
      isType: entries.length > 0 && entries.every(({ isType }) => isType),
    })),
    lazy: dynamicImports.map(({ moduleRequest }) => ({
      path: pathOf(text.slice(moduleRequest.start + 1, moduleRequest.end - 1)),
      // `import('./Form')` loads the whole screen; `(await import('./Form')).row` only uses a part of it.
      isScreen: text[moduleRequest.end + 1] !== ')',
    })),
  }
}

const files = ['qv-core', 'qv-web', 'editor', 'server']
  .flatMap((folder) => readdirSync(join(root, folder), { recursive: true }).map((path) => join(folder, path).replaceAll('\\', '/')))
  .filter((file) => /\.tsx?$/.test(file) && !file.includes('/generated/') && !isTest(file))
const imports = new Map(files.map((file) => [file, importsOf(file)]))
const modules = new Map(files.map((file) => file.replace(/\.tsx?$/, '')).map((path) => [path.toLowerCase(), path]))

/** The entry point of each screen that is loaded lazily. */
const entryPoints = new Map(
  files.filter(isEntryPoint).flatMap((entryPoint) =>
    imports
      .get(entryPoint)
      .lazy.filter(({ isScreen }) => isScreen)
      .map(({ path }) => [path, entryPoint]),
  ),
)

/** What is wrong with an import, or a false value. */
function problemWith(file, { path, isType }) {
  const found = modules.get(path.toLowerCase())
  if (found && found !== path) return `macOS and Windows ignore case and load ${found}, so rename one of them`
  if (isIn(file, ['server']))
    return /^(qv-|editor|server)/.test(path) && !isIn(path, SHARED_WITH_SERVER) && 'the server may not import this part of the client'
  if (isIn(path, ['server'])) return 'the client may not import server code'
  if (isEntryPoint(file) && !isType && !path.endsWith('/lazyScreen')) return 'screens.tsx has to load everything lazily'
  if (path in ONLY_IMPORTERS && !isType && ONLY_IMPORTERS[path] !== file) return `import it through ${ONLY_IMPORTERS[path]}`
  if (layerOf(path) > layerOf(file) && !SHARED_BY_ALL.includes(path)) return 'it belongs to a higher layer, see docs/architecture.md'
  const entryPoint = entryPoints.get(path)
  return entryPoint && !isType && featureOf(path) !== featureOf(file) && `import it from ${entryPoint}`
}

const problems = files.flatMap((file) => {
  const { immediate, lazy } = imports.get(file)
  return [...immediate, ...lazy.map(({ path }) => ({ path, isType: true }))].flatMap((imported) => {
    const problem = problemWith(file, imported)
    return problem ? [`${file} imports ${imported.path}: ${problem}`] : []
  })
})
for (const problem of problems) console.error(problem)
console.log(`${files.length} files, ${problems.length} forbidden imports`)
process.exitCode = problems.length > 0 ? 1 : 0

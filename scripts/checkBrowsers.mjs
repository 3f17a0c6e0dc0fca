// Finds browser APIs in client code that the oldest supported Safari lacks, using MDN's compatibility data and the type checker. Features
// of JavaScript itself are checked by the compiler's `lib` option.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import compat from '@mdn/browser-compat-data/forLegacyNode'
import { SyntaxKind } from 'typescript/ast'
import { API } from 'typescript/sync'
import { loadConfigFromFile } from 'vite'
import { root } from './install.mjs'

const { config } = await loadConfigFromFile({ command: 'build', mode: 'production' }, `${root}vite.config.ts`)
const oldest = Number(config.build.target.find((name) => name.startsWith('ios')).slice('ios'.length))

const isSupported = ({ version_added: since, flags, prefix }) => !flags && !prefix && Number(String(since).replace('≤', '')) <= oldest
const isMissing = ({ __compat: { support } }) => ![support.safari_ios].flat().some(isSupported)

/** Missing members, such as `URL.canParse`, or just the interface if all of it is missing. */
const missing = new Set(
  Object.entries(compat.api).flatMap(([owner, members]) => {
    if (isMissing(members)) return [owner]
    const names = Object.keys(members).filter((name) => name !== '__compat' && isMissing(members[name]))
    return names.map((name) => `${owner}.${name.replace('_static', '')}`)
  }),
)
const names = new Set([...missing].map((name) => name.split('.').at(-1)))

const api = new API({ cwd: root })
const [project] = api.createSnapshot({ openProjects: [`${root}tsconfig.json`] }).getProjects()
const { checker } = project

/** The qualified names of a symbol, such as `URL.canParse`, if it is part of a browser API. `before` is the code before the symbol. */
function qualifiedNames(symbol, before = '') {
  const [declaration] = symbol?.declarations ?? []
  if (declaration?.kind === SyntaxKind.BindingElement) {
    const destructured = checker.getTypeAtLocation(declaration.resolve(project).parent)
    return qualifiedNames(checker.getPropertyOfType(destructured, symbol.name))
  }
  if (!/\/lib\.(dom|webworker)|@types\/react\//.test(declaration?.path)) return []
  const owner = checker.getParentOfSymbol(symbol)?.name
  if (!owner) return [symbol.name, `Window.${symbol.name}`]
  // Static members are declared in a type without a name.
  return [`${owner === '__type' ? before.match(/\w*(?=\.$)/) : owner}.${symbol.name}`]
}

const problems = ['qv-core', 'qv-web', 'editor', 'workers', 'embed']
  .flatMap((folder) => readdirSync(join(root, folder), { recursive: true }).map((path) => join(folder, path)))
  .filter((file) => /\.tsx?$/.test(file) && !/[\\/]generated[\\/]|\.(test|demo)\./.test(file))
  .flatMap((file) => {
    const text = readFileSync(join(root, file), 'utf8')
    // Code that uses `?.` handles a missing API.
    const uses = [...text.matchAll(/(?<=[.{,(!\s])[a-z]\w*\b(?!\?\.|[=':])/gi)].filter(([word]) => names.has(word))
    if (uses.length === 0) return []
    const positions = uses.map(({ index }) => index)
    return checker.getSymbolAtPosition(join(root, file), positions).flatMap((symbol, at) => {
      const before = text.slice(0, positions[at])
      const found = qualifiedNames(symbol, before).find((name) => missing.has(name))
      return found
        ? [`${file}:${before.split('\n').length}: Safari ${oldest} has no ${found}. Check that it exists, for example with "?.".`]
        : []
    })
  })
api.close()

for (const problem of problems) console.error(problem)
console.log(`${problems.length} uses of browser APIs that Safari ${oldest} lacks`)
process.exitCode = problems.length > 0 ? 1 : 0

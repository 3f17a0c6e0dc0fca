// Checks that the folders, files and identifiers mentioned in docs/architecture.md exist.
import { readdirSync, readFileSync } from 'node:fs'
import { root } from './install.mjs'

const DOCUMENT = 'docs/architecture.md'
const FOLDERS = ['qv-core', 'qv-web', 'editor', 'server', 'scripts', 'tests', 'texts']
const PATH = /^[\w.-]+\/|^[\w.-]+\.(tsx?|mjs|css|json|md)$/

const pathsIn = (folder) => readdirSync(root + folder, { recursive: true }).map((path) => `/${folder}/${path}`.replaceAll('\\', '/'))
const paths = [...readdirSync(root).map((path) => `/${path}`), ...FOLDERS.flatMap(pathsIn)]
const code = paths.filter((path) => /\.(tsx?|mjs|css|graphql)$/.test(path)).map((path) => readFileSync(root + path.slice(1), 'utf8'))
const words = new Set(code.flatMap((text) => text.match(/[\w-]+/g) ?? []))

const exists = (name) =>
  PATH.test(name) ? paths.some((path) => path.includes(`/${name}`)) : (name.match(/[\w-]+/g) ?? []).every((word) => words.has(word))

const names = [...readFileSync(root + DOCUMENT, 'utf8').matchAll(/`([^`\n]+)`/g)].map(([, name]) => name)
// Patterns such as `*.test.ts` and `graphql/<domain>` aren't checked.
const missing = names.filter((name) => !/[*<]/.test(name) && !exists(name))
for (const name of missing) console.error(`${DOCUMENT} mentions \`${name}\`, which doesn't exist. Was it renamed?`)
process.exitCode = missing.length > 0 ? 1 : 0

// Generates the typed API from qv-core/graphql/schema and the documents of each domain:
//   qv-core/graphql/generated/schemaTypes.ts     enumerations, inputs and types of the schema
//   qv-core/graphql/<domain>/generated/<file>.ts the documents of a file, with their types and hooks
// Stops with the file and line if a document doesn't match the schema.
import { createHash } from 'node:crypto'
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { dirname, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { addTypenameToDocument } from '@apollo/client/utilities'
import { codegen } from '@graphql-codegen/core'
import * as typescript from '@graphql-codegen/typescript'
import * as typescriptOperations from '@graphql-codegen/typescript-operations'
import {
  buildASTSchema,
  concatAST,
  extendSchema,
  GraphQLError,
  isObjectType,
  Kind,
  parse,
  print,
  printSchema,
  Source,
  specifiedRules,
  validate,
  visit,
} from 'graphql'

const root = join(dirname(fileURLToPath(import.meta.url)), '..')
const home = join(root, 'qv-core/graphql')
const header = '// Made by scripts/generateGraphql.mjs. Change the .graphql files instead.\n'

const scalars = {
  ID: 'string',
  Date: 'string',
  // Exceeds the range of GraphQL's Int: milliseconds, money.
  Long: 'number',
  JSON: 'unknown',
}
const shared = {
  scalars,
  strictScalars: true,
  enumsAsConst: true,
  namingConvention: { enumValues: 'change-case-all#pascalCase', transformUnderscore: true, typeNames: 'keep' },
  useTypeImports: true,
  arrayInputCoercion: false,
  maybeValue: 'T | null | undefined',
}

async function readGraphql(folder) {
  const names = (await readdir(folder)).filter((name) => name.endsWith('.graphql')).sort()
  return Promise.all(
    names.map(async (name) => {
      const file = join(folder, name)
      return { file, name: name.replace('.graphql', ''), ast: parse(new Source(await readFile(file, 'utf8'), relative(root, file))) }
    }),
  )
}

async function write(file, text) {
  await mkdir(dirname(file), { recursive: true })
  // Don't touch unchanged files, or watchers and the type checker would run again.
  if ((await readFile(file, 'utf8').catch(() => undefined)) !== text) await writeFile(file, text)
}

const capital = (name) => name[0].toUpperCase() + name.slice(1)

const fragmentType = (name) => (name.endsWith('Fragment') ? name : `${name}Fragment`)

/** The names of all fragments that a definition uses directly, in order. */
function spreads(definition) {
  const names = new Set()
  visit(definition, { FragmentSpread: (node) => void names.add(node.name.value) })
  return [...names]
}

const schema = buildASTSchema(concatAST((await readGraphql(join(home, 'schema'))).map((file) => file.ast)))
// Each domain extends the root types in its own file, but the plugins need a single schema. Building it here saves doing so for each file.
const wholeSchema = parse(printSchema(schema))
const schemas = { schema: wholeSchema, schemaAst: buildASTSchema(wholeSchema) }

/** Directives for the client only; the server never receives them. */
const marks = parse(`
  "A second try finds what the first has done when only its answer was lost."
  directive @idempotent on MUTATION
  "A second try makes nothing more, or is meant to."
  directive @repeatable on MUTATION
  "A page tells it by itself, most of it while it opens."
  directive @background on MUTATION
  "The socket keeps it up to date, or it comes in another order each time: nobody who comes back to the window asks for it again."
  directive @noRefetch on QUERY
`)

/** Mutations that create something must declare whether they are idempotent, because a retry could create it twice. */
const requireIdempotencyMark = (context) => ({
  OperationDefinition(node) {
    const makes = node.selectionSet.selections.some(({ name }) => /^(add|attached|create|duplicate)/.test(name?.value))
    if (node.operation === 'mutation' && makes && node.directives.length === 0)
      context.reportError(
        new GraphQLError(`${node.name.value} needs @idempotent, or @repeatable if a retry creates nothing new.`, { nodes: node }),
      )
  },
})

const files = []
for (const entry of await readdir(home, { withFileTypes: true })) {
  if (!entry.isDirectory() || entry.name === 'schema' || entry.name === 'generated') continue
  for (const file of await readGraphql(join(home, entry.name))) files.push({ ...file, domain: entry.name })
}

const fragments = new Map()
for (const file of files)
  for (const definition of file.ast.definitions)
    if (definition.kind === Kind.FRAGMENT_DEFINITION) {
      const name = definition.name.value
      if (fragments.has(name)) throw new Error(`Fragment ${name} stands in ${file.file} and in ${fragments.get(name).file.file}`)
      fragments.set(name, { definition, file })
    }

// All fragments are available to each file, so unused ones are no mistake.
const rules = [...specifiedRules.filter((rule) => rule.name !== 'NoUnusedFragmentsRule'), requireIdempotencyMark]
const schemaWithMarks = extendSchema(schema, marks)
const allFragments = { kind: Kind.DOCUMENT, definitions: [...fragments.values()].map((entry) => entry.definition) }
const problems = [...validate(schema, allFragments, rules, { maxErrors: 200 })]
for (const file of files) {
  const operations = file.ast.definitions.filter((definition) => definition.kind === Kind.OPERATION_DEFINITION)
  for (const operation of operations) {
    const needed = new Set()
    const collect = (definition) => {
      for (const name of spreads(definition))
        if (!needed.has(name) && fragments.has(name)) {
          needed.add(name)
          collect(fragments.get(name).definition)
        }
    }
    collect(operation)
    const document = { kind: Kind.DOCUMENT, definitions: [operation, ...[...needed].map((name) => fragments.get(name).definition)] }
    for (const problem of validate(schemaWithMarks, document, rules)) {
      if (!problems.some((known) => known.toString() === problem.toString())) problems.push(problem)
    }
  }
}
if (problems.length > 0) {
  const limit = Number(process.env.PROBLEMS ?? 30)
  console.error(
    problems
      .slice(0, limit)
      .map((problem) => problem.toString())
      .join('\n\n'),
  )
  console.error(`\n${problems.length} GraphQL errors.`)
  process.exit(1)
}

const markOf = new Map()
for (const definition of files.flatMap((file) => file.ast.definitions))
  if (definition.kind === Kind.OPERATION_DEFINITION) {
    const [mark] = definition.directives.map((directive) => directive.name.value)
    if (mark !== 'repeatable') markOf.set(definition, mark)
    definition.directives = []
  }

await write(
  join(home, 'generated/schemaTypes.ts'),
  header +
    (await codegen({
      filename: 'schemaTypes.ts',
      ...schemas,
      documents: [],
      config: shared,
      plugins: [{ typescript: { onlyOperationTypes: false } }],
      pluginMap: { typescript },
    })),
)

// The arguments of all fields, so that a misspelt resolver or argument is a type error.
const withArguments = Object.values(schema.getTypeMap()).filter((type) => isObjectType(type) && !type.name.startsWith('__'))
await write(
  join(home, 'generated/fieldArguments.ts'),
  `${header}import type * as Types from './schemaTypes'\n\nexport interface FieldArguments {\n${withArguments
    .map((type) => {
      const fields = Object.values(type.getFields()).map(
        (field) => `    ${field.name}: ${field.args.length > 0 ? `Types.${type.name}${field.name}Args` : 'Record<string, never>'}`,
      )
      return `  ${type.name}: {\n${fields.join('\n')}\n  }`
    })
    .join('\n')}\n}\n`,
)

/**
 * Definitions are stored parsed, so that the client needs no parser. Empty lists and source locations are left out to save size and time.
 */
const withContent = (key, value) => (key === 'loc' || (Array.isArray(value) && value.length === 0) ? undefined : value)

/** A definition with all fragments it needs, in the order in which the client adds them. */
const withFragments = (definition) => [
  ...new Set([definition, ...spreads(definition).flatMap((name) => withFragments(fragments.get(name).definition))]),
]

/** The hash by which the server identifies an operation. Computing it in the client would be slow. */
const hashOf = (operation) =>
  createHash('sha256')
    .update(print(addTypenameToDocument({ kind: Kind.DOCUMENT, definitions: withFragments(operation) })))
    .digest('hex')

const suffix = { query: 'Query', mutation: 'Mutation', subscription: 'Subscription' }

for (const file of files) {
  const own = new Set(file.ast.definitions.map((definition) => definition.name.value))
  const foreign = new Set()
  const visited = new Set()
  const reach = (definition) => {
    for (const name of spreads(definition)) {
      if (visited.has(name)) continue
      visited.add(name)
      if (!own.has(name)) foreign.add(name)
      reach(fragments.get(name).definition)
    }
  }
  file.ast.definitions.forEach(reach)

  const types = await codegen({
    filename: 'types.ts',
    ...schemas,
    documents: [{ location: file.file, document: file.ast }],
    config: {
      ...shared,
      importSchemaTypesFrom: 'qv-core/graphql/generated/schemaTypes',
      // The cache adds it to every selection.
      nonOptionalTypename: true,
      skipTypeNameForRoot: true,
      inlineFragmentTypes: 'combine',
      dedupeOperationSuffix: true,
      onlyOperationTypes: true,
      externalFragments: [...foreign].map((name) => ({
        name,
        isExternal: true,
        onType: fragments.get(name).definition.typeCondition.name.value,
        node: fragments.get(name).definition,
        level: 0,
        importFrom: null,
      })),
    },
    plugins: [{ typescriptOperations: {} }],
    pluginMap: { typescriptOperations },
    skipDocumentsValidation: true,
  })

  const imports = new Map()
  for (const name of foreign) {
    const from = fragments.get(name).file
    const path = from.domain === file.domain ? `./${from.name}` : `../../${from.domain}/generated/${from.name}`
    imports.set(path, [...(imports.get(path) ?? []), name])
  }

  const hooks = new Map()
  const body = file.ast.definitions.map((definition) => {
    const name = definition.name.value
    const direct = spreads(definition)
    const source = JSON.stringify(definition, withContent).replace(/[`\\]|\$\{/g, '\\$&')
    const mark = markOf.get(definition)
    const parts = [`\`${source}\``, direct.length > 0 ? `() => [${direct.join(', ')}]` : mark && 'undefined', mark && `'${mark}'`]
    const content = parts.filter(Boolean).join(', ')
    if (definition.kind === Kind.FRAGMENT_DEFINITION)
      return `export const ${name} = /*#__PURE__*/ makeDocument<${fragmentType(name)}>(${content})`
    const kind = suffix[definition.operation]
    const type = `${name}${kind}`
    const variables = `${type}Variables`
    const lines = [`export const ${name} = /*#__PURE__*/ makeOperation<${type}, ${variables}>('${hashOf(definition)}', ${content})`]
    for (const made of kind === 'Query' ? [kind, 'LazyQuery'] : [kind]) {
      hooks.set(`make${made}Hook`, `qv-core/graphql/${definition.operation}Hooks`)
      lines.push(`export const use${capital(name)}${made} = /*#__PURE__*/ make${made}Hook(${name})`)
    }
    return lines.join('\n')
  })

  const ownTypes = types
    .replace(/^import type .*$/gm, '')
    .replace(/^\/\*\* Internal type.*\nexport type Incremental.*$/gm, '')
    // Types of fragments on a union, which documents in other files use.
    .replace(/^type (?=\w+Fragment_)/gm, 'export type ')
    .trim()
  const used = new Set([ownTypes, ...body].join('\n').match(/\w+/g))
  const head = [
    `import { ${['makeDocument', 'makeOperation'].filter((name) => used.has(name)).join(', ')} } from 'qv-core/graphql/document'`,
    ...[...hooks].map(([maker, path]) => `import { ${maker} } from '${path}'`),
    used.has('Types') && "import type * as Types from 'qv-core/graphql/generated/schemaTypes'",
    ...[...imports].map(([path, names]) => {
      const documents = names.filter((name) => used.has(name))
      const types = [...used].filter((word) =>
        names.some((name) => (word === fragmentType(name) && word !== name) || word.startsWith(`${fragmentType(name)}_`)),
      )
      const parts = [...documents, ...types.map((type) => `type ${type}`)]
      return parts.length > 0 && `import { ${parts.sort().join(', ')} } from '${path}'`
    }),
  ]
  const text = `${header}${head.filter(Boolean).join('\n')}\n\n${ownTypes}\n\n${body.join('\n\n')}\n`
  await write(join(home, file.domain, 'generated', `${file.name}.ts`), text)
}

// Delete generated files whose document file no longer exists.
for (const domain of new Set(files.map((file) => file.domain))) {
  const kept = new Set(files.filter((file) => file.domain === domain).map((file) => `${file.name}.ts`))
  for (const name of await readdir(join(home, domain, 'generated'))) if (!kept.has(name)) await rm(join(home, domain, 'generated', name))
}

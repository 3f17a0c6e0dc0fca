import { createHash } from 'node:crypto'
import { addTypenameToDocument } from '@apollo/client/utilities'
import { type DocumentNode, Kind, print, visit } from 'graphql'
import { expect, test } from 'vitest'

const modules = import.meta.glob<Record<string, unknown>>('./*/generated/*.ts', { eager: true })

const documents = Object.values(modules)
  .flatMap((module) => Object.entries(module))
  .filter((entry): entry is [string, DocumentNode & { hash?: string }] => (entry[1] as DocumentNode)?.kind === Kind.DOCUMENT)

test('each generated GraphQL document contains exactly the fragments it uses, once each', () => {
  expect(documents.length).toBeGreaterThan(300)
  for (const [name, document] of documents) {
    const definitions = document.definitions.map((definition) =>
      definition.kind === Kind.FRAGMENT_DEFINITION ? definition.name.value : name,
    )
    const used = new Set([name])
    visit(document, { FragmentSpread: (node) => void used.add(node.name.value) })
    expect(definitions.toSorted(), name).toEqual([...used].sort())
  }
})

test('the generated hash of a GraphQL operation matches the text that the client sends', () => {
  const operations = documents.filter(([, { definitions }]) => definitions[0].kind === Kind.OPERATION_DEFINITION)
  expect(operations.length).toBeGreaterThan(200)
  for (const [name, document] of operations) {
    const text = print(addTypenameToDocument(document))
    expect(document.hash, name).toBe(createHash('sha256').update(text).digest('hex'))
  }
})

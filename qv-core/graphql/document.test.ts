import { type DocumentNode, Kind, visit } from 'graphql'
import { expect, test } from 'vitest'

const modules = import.meta.glob<Record<string, unknown>>('./*/generated/*.ts', { eager: true })

const documents = Object.values(modules)
  .flatMap((module) => Object.entries(module))
  .filter((entry): entry is [string, DocumentNode] => (entry[1] as DocumentNode)?.kind === Kind.DOCUMENT)

test('every document carries each fragment that it reaches once, and no other', () => {
  expect(documents.length).toBeGreaterThan(300)
  for (const [name, document] of documents) {
    const carried = document.definitions.map((definition) => (definition.kind === Kind.FRAGMENT_DEFINITION ? definition.name.value : name))
    const reached = new Set([name])
    visit(document, { FragmentSpread: (node) => void reached.add(node.name.value) })
    expect(carried.toSorted(), name).toEqual([...reached].sort())
  }
})

import type { DocumentNode } from '@apollo/client'
import { type FragmentDefinitionNode, Kind, type OperationDefinitionNode, type SelectionSetNode } from 'graphql'

export type Value = Record<string, unknown>

/** Adds null for every field of the document that the value lacks. */
export function complete(document: DocumentNode, value: Value): Value {
  const fragments = new Map(document.definitions.map((definition) => [(definition as FragmentDefinitionNode).name?.value, definition]))
  const fill = (set: SelectionSetNode, record: Value): Value => {
    const filled = { ...record }
    for (const selection of set.selections) {
      if (selection.kind !== Kind.FIELD) {
        const inner = selection.kind === Kind.FRAGMENT_SPREAD ? (fragments.get(selection.name.value) as FragmentDefinitionNode) : selection
        Object.assign(filled, fill(inner.selectionSet, filled))
        continue
      }
      const key = (selection.alias ?? selection.name).value
      const fillOne = (item: unknown) => (selection.selectionSet && item ? fill(selection.selectionSet, item as Value) : (item ?? null))
      filled[key] = Array.isArray(filled[key]) ? (filled[key] as unknown[]).map(fillOne) : fillOne(filled[key])
    }
    return filled
  }
  return fill((document.definitions[0] as OperationDefinitionNode).selectionSet, value)
}

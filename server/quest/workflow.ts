import type { Collection as Kind } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../context'
import { entityFor } from '../entity'
import { cards, groups, users } from '../records'
import { demand } from '../refusal'
import { actsFor, administersGroup, editsCard, type Viewer } from '../rights'
import { Collection, type Stored } from '../store/collection'
import { moment } from '../store/moment'

interface WorkflowRecord extends Stored {
  subjectId: string
  subjectType: Kind
  workflowId: string
  state: unknown
  createdAt: string
  updatedAt: string
}
const workflows = new Collection<WorkflowRecord>('workflows', { subjectId: 'subjectId' })

/** Somebody could keep anything here: a group has one. */
const MOST_OF_ONE = 10

/** A checklist belongs to those who look after its subject. */
function looksAfter(viewer: Viewer, kind: Kind, id: string): boolean {
  const [group, card, person] = [groups.get(id), cards.get(id), users.get(id)]
  if (kind === 'GROUP') return group !== undefined && administersGroup(viewer, group)
  if (kind === 'CONTENT_CARD') return card !== undefined && editsCard(viewer, card)
  return kind === 'USER' && person !== undefined && actsFor(viewer, person)
}

interface Named {
  subjectId: string
  subjectType: Kind
  workflowId: string
}
const idOf = ({ subjectType, subjectId, workflowId }: Named) => [subjectType, subjectId, workflowId].join(':')

export const workflowResolvers: Resolvers = {
  Query: {
    getWorkflowState: (_, named, { viewer }) =>
      looksAfter(viewer, named.subjectType, named.subjectId) ? workflows.get(idOf(named)) : null,
  },
  Mutation: {
    setWorkflowState(_, { input: { state, ...named } }, { user }) {
      demand(looksAfter(user, named.subjectType, named.subjectId), 'Only administrators can change this.')
      const [_id, updatedAt] = [idOf(named), moment()]
      if (workflows.get(_id)) return workflows.update(_id, { state: state ?? null, updatedAt })
      demand(workflows.count({ subjectId: named.subjectId }) < MOST_OF_ONE, 'There are too many checklists here.')
      return workflows.insert({ _id, ...named, state, createdAt: updatedAt, updatedAt })
    },
  },
  WorkflowState: {
    subject: ({ subjectType, subjectId }: WorkflowRecord, _, { viewer }) => entityFor(viewer, subjectType, subjectId),
  },
}

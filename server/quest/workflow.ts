import type { Collection as Kind } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { findEntity } from '../api/entity'
import { ensure } from '../errors'
import { canActFor, canEditCard, isGroupAdmin, type Viewer } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import { cards, groups, users } from '../store/records'
import { timestamp } from '../store/timestamp'

/** A checklist's progress, such as the steps for starting a group. */
interface WorkflowRecord extends Stored {
  subjectId: string
  subjectType: Kind
  workflowId: string
  state: unknown
  createdAt: string
  updatedAt: string
}
const workflows = new Collection<WorkflowRecord>('workflows', { subjectId: 'subjectId' })

/** Checklists per group, card or user. A group only needs one, but without a limit, clients could use this as general storage. */
const MAX_PER_SUBJECT = 10

function canManageWorkflow(viewer: Viewer, kind: Kind, id: string): boolean {
  const [group, card, person] = [groups.get(id), cards.get(id), users.get(id)]
  if (kind === 'GROUP') return group !== undefined && isGroupAdmin(viewer, group)
  if (kind === 'CONTENT_CARD') return card !== undefined && canEditCard(viewer, card)
  return kind === 'USER' && person !== undefined && canActFor(viewer, person)
}

interface WorkflowKey {
  subjectId: string
  subjectType: Kind
  workflowId: string
}
const idOf = ({ subjectType, subjectId, workflowId }: WorkflowKey) => [subjectType, subjectId, workflowId].join(':')

export const workflowResolvers: Resolvers = {
  Query: {
    getWorkflowState: (_, key, { viewer }) => (canManageWorkflow(viewer, key.subjectType, key.subjectId) ? workflows.get(idOf(key)) : null),
  },
  Mutation: {
    setWorkflowState(_, { input: { state, ...key } }, { user }) {
      ensure(canManageWorkflow(user, key.subjectType, key.subjectId), 'Only administrators can change this.')
      const [_id, updatedAt] = [idOf(key), timestamp()]
      if (workflows.get(_id)) return workflows.update(_id, { state: state ?? null, updatedAt })
      ensure(workflows.count({ subjectId: key.subjectId }) < MAX_PER_SUBJECT, 'There are too many checklists here.')
      return workflows.insert({ _id, ...key, state, createdAt: updatedAt, updatedAt })
    },
  },
  WorkflowState: {
    subject: ({ subjectType, subjectId }: WorkflowRecord, _, { viewer }) => findEntity(viewer, subjectType, subjectId),
  },
}

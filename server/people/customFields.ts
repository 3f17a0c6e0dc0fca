import type { CustomFieldValueInput, UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { findCard, redactCard } from '../card/card'
import { ensure } from '../errors'
import { withoutNulls } from '../input/withoutNulls'
import { visibleGroup } from '../permissions'
import { cards, groups, type StoredAnswers } from '../store/records'

/** Converts answers for storage. `parentUrl` is a group's id or a card's url, such as "root" for the platform. */
export function toStoredAnswers({ parentUrl, manager, values }: UpdateCustomFieldsInput): StoredAnswers {
  const group = groups.get(parentUrl)
  return {
    manager: manager ?? (group ? 'group' : 'library'),
    parent: (!group && findCard(parentUrl)?._id) || null,
    parentGroup: group?._id ?? null,
    values: withoutNulls<CustomFieldValueInput[]>(values) ?? [],
  } as StoredAnswers
}

/** Identifies a set of questions by who asks them. The platform's URL is left out, because clients send different ones. */
export const questionSetKey = ({ manager, parent, parentGroup }: StoredAnswers) =>
  manager === 'platform' ? manager : [manager, parent, parentGroup].join()

/** Replaces the stored answers to the same questions, and keeps all others. */
export function mergeAnswers(
  stored: StoredAnswers[] | null | undefined,
  sent: readonly (UpdateCustomFieldsInput | null | undefined)[] | null | undefined,
): StoredAnswers[] | null | undefined {
  if (!sent) return stored
  const sets = new Map((stored ?? []).map((set) => [questionSetKey(set), set]))
  for (const each of sent) {
    const set = each && toStoredAnswers(each)
    if (set) sets.set(questionSetKey(set), { ...set, ...sets.get(questionSetKey(set)), values: set.values })
  }
  return [...sets.values()]
}

/** Answers refer to questions by id, so ids in a list must be unique. */
export function ensureDistinctIds(questions: readonly ({ id?: string | null } | null | undefined)[] | null | undefined) {
  const ids = (questions ?? []).map((question) => question?.id).filter(Boolean)
  ensure(new Set(ids).size === ids.length, 'Two questions have the same Field ID. Please give one of them another.')
}

export const customFieldResolvers: Resolvers = {
  CustomField: {
    parent: ({ parent }: StoredAnswers, _, { viewer }) => redactCard(viewer, cards.get(parent)),
    parentGroup: ({ parentGroup }: StoredAnswers, _, { viewer }) => visibleGroup(viewer, parentGroup),
  },
}

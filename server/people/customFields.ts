import type { CustomFieldValueInput, UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { findCard, redactCard } from '../card/card'
import { ensure } from '../errors'
import { withoutNulls } from '../input/withoutNulls'
import { visibleGroup } from '../permissions'
import { cards, groups, type StoredAnswers } from '../store/records'

/** One set of answers as it is stored. An address names a card or a group, "root" the platform's card. */
export function toStoredAnswers({ parentUrl, manager, values }: UpdateCustomFieldsInput): StoredAnswers {
  const group = groups.get(parentUrl)
  return {
    manager: manager ?? (group ? 'group' : 'library'),
    parent: (!group && findCard(parentUrl)?._id) || null,
    parentGroup: group?._id ?? null,
    values: withoutNulls<CustomFieldValueInput[]>(values) ?? [],
  } as StoredAnswers
}

/** Names who has asked the questions of a set. There is one platform, by whatever address it was named. */
export const askerKey = ({ manager, parent, parentGroup }: StoredAnswers) =>
  manager === 'platform' ? manager : [manager, parent, parentGroup].join()

/** The sets that were sent take the place of those with the same questions; the others stay. */
export function mergeAnswers(
  stored: StoredAnswers[] | null | undefined,
  sent: readonly (UpdateCustomFieldsInput | null | undefined)[] | null | undefined,
): StoredAnswers[] | null | undefined {
  if (!sent) return stored
  const sets = new Map((stored ?? []).map((set) => [askerKey(set), set]))
  for (const each of sent) {
    const set = each && toStoredAnswers(each)
    if (set) sets.set(askerKey(set), { ...set, ...sets.get(askerKey(set)), values: set.values })
  }
  return [...sets.values()]
}

/** The answers refer to a question by its id, so no two of a list may share one. */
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

import { mergeList } from 'qv-core/rules/merge/mergeRecords'
import { foldText } from 'qv-core/rules/searchText'
import { isTemplateTag } from 'qv-core/rules/templateTags'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { withoutNulls } from '../input/withoutNulls'
import { isFromStranger, isSuperAdmin } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import { type CardRecord, cards, pairId, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'
import { getEditableCard } from './card'
import type { Condition } from './children'

interface TagRecord extends Stored {
  label: string
  color?: string | null
  creator: string
  created: string
  updated: string
}
const tags = new Collection<TagRecord>('tags', { label: ({ label }) => foldText(label), updated: 'updated' })

interface Tagging extends Stored {
  tag: string
  card: string
  /** Position among the card's tags. */
  place: number
}
const taggings = new Collection<Tagging>('taggings', { tag: 'tag', card: 'card' })

export const taggedWith = (ids: readonly string[]): Condition => ({
  sql: '_id IN (SELECT card FROM taggings WHERE tag IN (SELECT value FROM json_each(?)))',
  values: [JSON.stringify(ids)],
})

/** The card's labels, for the search index. */
export const labelsOf = (card: string) => tags.getAll(tagsOf(card)).map(({ label }) => label)

export function onLabelsChanged(onChange: (card: string) => void) {
  taggings.watch((after, before) => onChange((after ?? before)!.card))
  tags.watch((after, before) => {
    if (after && before && after.label !== before.label) for (const { card } of taggings.list({ tag: after._id })) onChange(card)
  })
}

const tagsOf = (card: string) =>
  taggings
    .list({ card })
    .sort((one, other) => one.place - other.place)
    .map(({ tag }) => tag)

export function setTags(card: string, ids: readonly string[]) {
  taggings.removeWhere({ card })
  for (const [position, { _id: tag }] of tags.getAll([...new Set(ids)]).entries())
    taggings.insert({ _id: pairId(card, tag), tag, card, place: position })
}

export const copyTags = (from: CardRecord, to: CardRecord) => setTags(to._id, tagsOf(from._id))

/** People also type the "#" that is shown before each tag. */
const withoutHash = (text: string) => text.trim().replace(/^#\s*/, '')

const parseLabel = (label: string) => {
  const text = withoutHash(label)
  ensure(text, 'A tag needs a name.')
  return text
}

const isUsedByOthers = ({ _id, creator }: TagRecord) =>
  [
    { sql: '_id IN (SELECT card FROM taggings WHERE tag = ?)', values: [_id] },
    { sql: "type = 'chapter' AND instr(data ->> '$.library_settings.tagAggregation', ?) > 0", values: [_id] },
  ].some(({ sql, values }) => cards.count({}, { sql: `${sql} AND author IS NOT ?`, values: [...values, creator] }) > 0)

/** Only super admins can change a tag that other people use. Its creator could otherwise put any text on these people's cards. */
function getOwnTag(user: UserRecord, id: string | null | undefined): TagRecord {
  const tag = tags.get(id)
  ensure(tag, 'This tag no longer exists.')
  if (isSuperAdmin(user)) return tag
  ensure(tag.creator === user._id, 'Only the person who created a tag can change it.')
  ensure(!isUsedByOthers(tag), "Others are using this tag now, so it can't be changed.")
  return tag
}

export const tagResolvers: Resolvers = {
  Query: {
    getTags: (_, { searchQuery, limit, cursor, sortType, filtered }, { viewer }) =>
      tags.page({
        sql: 'instr("label", ?) > 0 AND _id NOT IN (SELECT value FROM json_each(?))',
        values: [foldText(withoutHash(searchQuery ?? '')), JSON.stringify(filtered ?? [])],
        order: sortType === 'live' ? '-updated' : 'label',
        filter: ({ creator, label }) => !isFromStranger(viewer, creator) && (isSuperAdmin(viewer) || !isTemplateTag(label)),
        limit,
        cursor,
      }),
  },
  Mutation: {
    /** Returns the existing tag if the label is taken. */
    createTag(_, { input }, { user }) {
      const label = parseLabel(input?.label ?? '')
      const now = timestamp()
      return tags.first({ label: foldText(label) }) ?? tags.insert({ label, creator: user._id, created: now, updated: now })
    },
    updateTag(_, { input }, { user }) {
      const { _id } = getOwnTag(user, input?.tagId)
      return tags.update(_id, {
        label: input?.label == null ? undefined : parseLabel(input.label),
        color: input?.color,
        updated: timestamp(),
      })
    },
    deleteTag(_, { tagId }, { user }) {
      const { _id } = getOwnTag(user, tagId)
      taggings.removeWhere({ tag: _id })
      tags.remove(_id)
      return true
    },
    updateTagsOnCard(_, { cardUrl, tags: ids, before }, { viewer }) {
      const card = getEditableCard(viewer, cardUrl)
      const chosen = withoutNulls<string[]>(ids)
      setTags(card._id, before ? mergeList(before, chosen, tagsOf(card._id)) : chosen)
      return card
    },
  },
  ContentCard: {
    tags: ({ _id }) => ({ hasMore: false, results: tags.getAll(tagsOf(_id)) }),
  },
  LibrarySettings: {
    tagAggregation: ({ card }: { card: CardRecord }) => tags.getAll(card.library_settings?.tagAggregation ?? []),
  },
}

import type { EngagementDataType, EngagementScopeInput, EngagementType, TaskVerifierInput } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import { visibleAuthor, visibleCommenter } from '../card/author'
import { CONTAINER_TYPES, getCard } from '../card/card'
import type { Condition } from '../card/children'
import { taskReports } from '../card/taskReports'
import { votes } from '../card/votes'
import { comments } from '../conversation/commentRecords'
import { ensure } from '../errors'
import { canEditCard, groupAccess, groupOfCard, isGroupAdmin, postOf, type Viewer } from '../permissions'
import { type CardRecord, cards, type GroupRecord, groups, memberships, users } from '../store/records'

/** A pledge report, vote, comment or post. */
export interface Engagement {
  /** Undefined if it was anonymous. */
  user: string | undefined
  /** The group where it happened, or for which it was reported. */
  group: string | undefined
  card: string
  at: string
  /** The user's country. When recruits are counted, the recruit's. */
  nation: string | null | undefined
  pledgeKey?: string
  /** The person whom the user has recruited. */
  recruit?: TaskVerifierInput & { _id: string }
}

/** The cards and people that are counted. */
export interface Scope {
  /** An SQL query for the ids of the cards. */
  cards: Condition
  card?: CardRecord
  keyId?: string | null
  /** When people are counted, only members of this group count. */
  group?: GroupRecord
  /** False if the viewer may only see numbers. */
  canSeeNames: boolean
}

/** The group and all groups below it that the viewer has full access to. */
export function visibleSubgroups(viewer: Viewer, group: GroupRecord): GroupRecord[] {
  const all = [group]
  for (const each of all) all.push(...groups.list({ parentGroup: each._id }).filter((below) => !all.includes(below)))
  return all.filter((each) => groupAccess(viewer, each) === 'full')
}

export function analyzedGroup(viewer: Viewer, groupId: string | null | undefined): GroupRecord {
  const group = groups.get(groupId)
  ensure(group && groupAccess(viewer, group) === 'full', 'This group no longer exists, or you have no access to it.')
  ensure(isGroupAdmin(viewer, group), 'Only administrators of the group can see its analytics.')
  return group
}

export function scopeFrom(viewer: Viewer, { type, groupId, cardUrl, keyId }: EngagementScopeInput): Scope {
  if (type === 'PLEDGE_KEY') {
    const card = getCard(viewer, cardUrl)
    return { cards: { sql: 'SELECT ?', values: [card._id] }, card, keyId, canSeeNames: canEditCard(viewer, card) }
  }
  const group = analyzedGroup(viewer, groupId)
  const shelves = visibleSubgroups(viewer, group).flatMap(({ shelf }) => shelf ?? [])
  const sql = 'SELECT _id FROM cards WHERE shelf IN (SELECT value FROM json_each(?))'
  return { cards: { sql, values: [JSON.stringify(shelves)] }, group, canSeeNames: true }
}

function createEngagement(user: string | undefined, cardId: string, at: string): Engagement {
  const card = cards.get(cardId)
  return { user, card: cardId, at, group: card && groupOfCard(card)?._id, nation: users.get(user)?.profile.country }
}

/** Excludes layout cards, templates and cards that are part of another post. */
const isPost = (card: CardRecord) => !getCardFacts(card.type).isLayout && !card.isTemplate && postOf(card) === card

const sources: Record<EngagementType, (scope: Scope) => Engagement[]> = {
  PLEDGES: ({ cards: { sql, values }, keyId }) =>
    taskReports
      .select(`WHERE activityId IN (${sql})`, values)
      .filter(({ pledgeKeyId }) => !keyId || pledgeKeyId === keyId)
      .map(({ _id, user, group, activityId, pledgeKeyId, date, verifier }) => {
        const pledge = createEngagement(user, activityId, date)
        return { ...pledge, group: group ?? pledge.group, pledgeKey: pledgeKeyId, recruit: verifier ? { ...verifier, _id } : undefined }
      }),
  VOTES: ({ cards: { sql, values } }) =>
    votes.select(`WHERE card IN (${sql})`, values).map(({ card, user, at }) => createEngagement(user, card, at)),
  COMMENTS: ({ cards: { sql, values } }) =>
    comments
      .select(`WHERE stream IN (${sql})`, values)
      .flatMap((comment) => (comment.creator ? createEngagement(visibleCommenter(comment)?._id, comment.stream, comment.publish) : [])),
  POSTS: ({ cards: { sql, values } }) =>
    cards
      .select(`WHERE _id IN (${sql}) AND type NOT IN (SELECT value FROM json_each(?))`, [...values, JSON.stringify(CONTAINER_TYPES)])
      .filter((card) => card.author && isPost(card))
      .map((card) => createEngagement(visibleAuthor(undefined, card)?._id, card._id, card.date?.publish ?? '')),
}

/** People are only counted if they are members of the group. Recruits are counted by their own country. */
export function engagementsIn(type: EngagementType, scope: Scope, rowType: EngagementDataType): Engagement[] {
  const { group } = scope
  const all = sources[type](scope)
  if (rowType === 'RECRUITS') return all.flatMap((each) => (each.recruit ? { ...each, nation: each.recruit.country } : []))
  if (rowType !== 'USERS' || !group) return all
  const members = new Set(memberships.list({ group: group._id, standing: ['admin', 'member'] }).map(({ user }) => user))
  return all.filter(({ user }) => user && members.has(user))
}

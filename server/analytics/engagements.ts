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

/** One thing that somebody did. */
export interface Engagement {
  /** Nobody where it was done as "Anonymous". */
  user: string | undefined
  /** Where it was done, or for whom. */
  group: string | undefined
  card: string
  at: string
  /** The country of the person. */
  nation: string | null | undefined
  pledgeKey?: string
  /** Whom the person has won. */
  recruit?: TaskVerifierInput & { _id: string }
}

/** What a job counts in. */
export interface Scope {
  /** Selects the ids of the cards. */
  cards: Condition
  card?: CardRecord
  keyId?: string | null
  /** Whose members are counted, where people are. */
  group?: GroupRecord
  /** Whether the viewer learns who is behind the numbers. */
  namesPeople: boolean
}

/** The group and every group below it into which the viewer sees. */
export function visibleSubgroups(viewer: Viewer, group: GroupRecord): GroupRecord[] {
  const found = [group]
  for (const each of found) found.push(...groups.list({ parentGroup: each._id }).filter((below) => !found.includes(below)))
  return found.filter((each) => groupAccess(viewer, each) === 'full')
}

/** The group, whose numbers are for those who look after it. */
export function analyzedGroup(viewer: Viewer, groupId: string | null | undefined): GroupRecord {
  const group = groups.get(groupId)
  ensure(group && groupAccess(viewer, group) === 'full', 'This group no longer exists, or you have no access to it.')
  ensure(isGroupAdmin(viewer, group), 'Only administrators of the group can see its analytics.')
  return group
}

export function scopeFrom(viewer: Viewer, { type, groupId, cardUrl, keyId }: EngagementScopeInput): Scope {
  if (type === 'PLEDGE_KEY') {
    const card = getCard(viewer, cardUrl)
    return { cards: { sql: 'SELECT ?', values: [card._id] }, card, keyId, namesPeople: canEditCard(viewer, card) }
  }
  const group = analyzedGroup(viewer, groupId)
  const shelves = visibleSubgroups(viewer, group).flatMap(({ shelf }) => shelf ?? [])
  const sql = 'SELECT _id FROM cards WHERE shelf IN (SELECT value FROM json_each(?))'
  return { cards: { sql, values: [JSON.stringify(shelves)] }, group, namesPeople: true }
}

function engagement(user: string | undefined, cardId: string, at: string): Engagement {
  const card = cards.get(cardId)
  return { user, card: cardId, at, group: card && groupOfCard(card)?._id, nation: users.get(user)?.profile.country }
}

/** Somebody has posted it: it neither stands behind another post, nor arranges its place, nor waits for words of one's own. */
const isPost = (card: CardRecord) => !getCardFacts(card.type).isLayout && !card.isTemplate && postOf(card) === card

const sources: Record<EngagementType, (scope: Scope) => Engagement[]> = {
  PLEDGES: ({ cards: { sql, values }, keyId }) =>
    taskReports
      .select(`WHERE activityId IN (${sql})`, values)
      .filter(({ pledgeKeyId }) => !keyId || pledgeKeyId === keyId)
      .map(({ _id, user, group, activityId, pledgeKeyId, date, verifier }) => {
        const pledge = engagement(user, activityId, date)
        return { ...pledge, group: group ?? pledge.group, pledgeKey: pledgeKeyId, recruit: verifier ? { ...verifier, _id } : undefined }
      }),
  VOTES: ({ cards: { sql, values } }) =>
    votes.select(`WHERE card IN (${sql})`, values).map(({ card, user, at }) => engagement(user, card, at)),
  COMMENTS: ({ cards: { sql, values } }) =>
    comments
      .select(`WHERE stream IN (${sql})`, values)
      .flatMap((comment) => (comment.creator ? engagement(visibleCommenter(comment)?._id, comment.stream, comment.publish) : [])),
  POSTS: ({ cards: { sql, values } }) =>
    cards
      .select(`WHERE _id IN (${sql}) AND type NOT IN (SELECT value FROM json_each(?))`, [...values, JSON.stringify(CONTAINER_TYPES)])
      .filter((card) => card.author && isPost(card))
      .map((card) => engagement(visibleAuthor(undefined, card)?._id, card._id, card.date?.publish ?? '')),
}

/** What happened in the scope. Of a group's people its members count; where those who were won do, their own countries matter. */
export function engagementsIn(type: EngagementType, scope: Scope, counted: EngagementDataType): Engagement[] {
  const { group } = scope
  const all = sources[type](scope)
  if (counted === 'RECRUITS') return all.flatMap((each) => (each.recruit ? { ...each, nation: each.recruit.country } : []))
  if (counted !== 'USERS' || !group) return all
  const members = new Set(memberships.list({ group: group._id, standing: ['admin', 'member'] }).map(({ user }) => user))
  return all.filter(({ user }) => user && members.has(user))
}

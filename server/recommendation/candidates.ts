import type { RecommendationType } from 'qv-core/graphql/generated/schemaTypes'
import { isContainer } from '../card/card'
import { hasMark } from '../card/marks'
import { hasEnded } from '../event/eventLists'
import { isMemberOrAdmin } from '../group/standing'
import { connections } from '../people/connection'
import { canFindCard, canFindGroup, canFindPerson, canViewMembers, groupOfCard, groupsAbove, needsApproval, postOf } from '../permissions'
import {
  type CardRecord,
  cards,
  type GroupRecord,
  groups,
  memberships,
  pairId,
  type StoredAnswers,
  type UserRecord,
  users,
} from '../store/records'
import type { Comparable } from './match'

type Subject =
  | { __typename: 'UserRecommendation'; user: UserRecord }
  | { __typename: 'GroupRecommendation'; group: GroupRecord }
  | { __typename: 'CardRecommendation'; card: CardRecord }

export interface Candidate {
  _id: string
  subject: Subject
  profile: Comparable
  /** How much connects the user with the candidate, such as the number of groups that they share. Raises the precision of the match. */
  inCommon: number
  /** What they have in common, as a phrase that follows "Matched for". */
  reason?: string
}

export interface CandidateOptions {
  user: UserRecord
  /** Ids of the groups in which to look. Empty means everywhere. */
  within: string[]
  cardTypes?: string[] | null
}

/** How many of the newest people, active groups or posts are compared with the user. More would take too long in a large community. */
const MAX_CANDIDATES = 300
/** How many of the latest memberships are searched for people and groups that the user has something in common with. */
const MAX_MEMBERSHIPS = 500

const MEMBERS = { standing: ['admin', 'member'] }

const groupsOf = (user: UserRecord) => memberships.list({ user: user._id, ...MEMBERS }).map(({ group }) => group)

function countEach(ids: string[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const id of ids) counts.set(id, (counts.get(id) ?? 0) + 1)
  return counts
}

/** The latest members of the groups, with the number of these groups that each of them belongs to. */
const membersOf = (group: string[]) =>
  countEach(memberships.list({ group, ...MEMBERS }, { order: '-since', limit: MAX_MEMBERSHIPS }).map(({ user }) => user))

const newestPeople = () => users.select(`WHERE +type IN ('normal', 'guardian') ORDER BY created DESC, _id DESC LIMIT ?`, [MAX_CANDIDATES])

/**
 * Whether another person's answers may be compared with the user's. Answers to a closed group only count if both belong to it now, or to the
 * same closed group below it. Otherwise, the match would reveal who is or was a member.
 */
function comparableWith(user: UserRecord) {
  const ownGroups = groups.getAll(groupsOf(user)).map((group) => ({
    _id: group._id,
    askers: [group, ...(needsApproval(group) ? groupsAbove(group) : [])].map(({ _id }) => _id),
  }))
  return (person: UserRecord) =>
    ({ parentGroup }: StoredAnswers) =>
      !parentGroup ||
      groups.get(parentGroup)?.settings.protectionLevel === 'public' ||
      ownGroups.some(
        ({ _id, askers }) => askers.includes(parentGroup) && isMemberOrAdmin(memberships.get(pairId(_id, person._id))?.standing),
      )
}

function people({ user, within }: CandidateOptions): Candidate[] {
  const shared = membersOf(groupsOf(user))
  const isComparable = comparableWith(user)
  const searched = groups.getAll(within).filter((group) => canViewMembers(user, group))
  const list =
    within.length > 0
      ? users.getAll([...membersOf(searched.map(({ _id }) => _id)).keys()])
      : [...users.getAll([...shared.keys()]), ...newestPeople()]
  return [...new Set(list)]
    .filter((person) => person._id !== user._id && canFindPerson(user, person) && !connections.get(pairId(user._id, person._id)))
    .map((person) => ({
      _id: person._id,
      subject: { __typename: 'UserRecommendation', user: person },
      profile: { ...person.profile, customFields: person.profile.customFields?.filter(isComparable(person)) },
      inCommon: shared.get(person._id) ?? 0,
      reason: shared.has(person._id) ? 'groups you share' : undefined,
    }))
}

function groupsBelow(tops: string[]): GroupRecord[] {
  const found = new Set<GroupRecord>()
  for (let level = tops; level.length > 0; ) {
    const next = groups.list({ parentGroup: level }).filter((group) => !found.has(group))
    for (const group of next) found.add(group)
    level = next.map(({ _id }) => _id)
  }
  return [...found]
}

/** Groups that the user doesn't belong to. Those with people from the user's groups rank higher. */
function otherGroups({ user, within }: CandidateOptions): Candidate[] {
  const peopleFromOwnGroups = [...membersOf(groupsOf(user)).keys()]
  const sharedMembers = countEach(
    memberships.list({ user: peopleFromOwnGroups }, { order: '-since', limit: MAX_MEMBERSHIPS }).map(({ group }) => group),
  )
  const list =
    within.length > 0
      ? groupsBelow(within)
      : [...groups.getAll([...sharedMembers.keys()]), ...groups.list({}, { order: '-active', limit: MAX_CANDIDATES })]
  return [...new Set(list)]
    .filter((group) => !group.isTemplate && !hasEnded(group) && !memberships.get(pairId(group._id, user._id)) && canFindGroup(user, group))
    .map((group) => ({
      _id: group._id,
      subject: { __typename: 'GroupRecommendation', group },
      profile: group.profile,
      inCommon: 1 + (sharedMembers.get(group._id) ?? 0),
      reason: sharedMembers.has(group._id) ? 'people you share groups with' : 'being active',
    }))
}

const ofTypes = (types: CandidateOptions['cardTypes']) =>
  types ? { sql: '+type IN (SELECT value FROM json_each(?))', values: [JSON.stringify(types)] } : {}

/** The newest posts by others that the user hasn't read. Those from the user's groups rank higher. */
function newCards({ user, within, cardTypes }: CandidateOptions): Candidate[] {
  const ownGroups = new Set(groupsOf(user))
  const shelf = within.length > 0 ? groups.getAll(within).flatMap((group) => group.shelf ?? []) : undefined
  const found: Candidate[] = []
  const isNewForUser = (card: CardRecord) =>
    !card.thread &&
    !isContainer(card) &&
    postOf(card) === card &&
    !hasEnded(card) &&
    card.author !== user._id &&
    !hasMark('read', user, card._id) &&
    canFindCard(user, card)
  for (const card of cards.walk({
    where: { shelf, isTemplate: false, isArchived: false },
    ...ofTypes(cardTypes),
    order: '-published',
    filter: isNewForUser,
  })) {
    const group = groupOfCard(card)
    const isFromOwnGroup = ownGroups.has(group?._id ?? '')
    const inherited = card.inheritSurveyAnswers ? group?.profile.customFields : []
    found.push({
      _id: card._id,
      subject: { __typename: 'CardRecommendation', card },
      // The card's own answers come last: if there are two answers to a question, the last one counts.
      profile: { customFields: [...(inherited ?? []), ...(card.customFields ?? [])] },
      inCommon: isFromOwnGroup ? 3 : 1,
      reason: isFromOwnGroup ? 'news from your groups' : 'being new',
    })
    if (found.length === MAX_CANDIDATES) break
  }
  return found
}

export const candidates: Record<RecommendationType, (options: CandidateOptions) => Candidate[]> = {
  USER: people,
  GROUP: otherGroups,
  CONTENT_CARD: newCards,
}

import type { RecommendationType } from 'qv-core/graphql/generated/schemaTypes'
import { isContainer } from '../card/card'
import { marked } from '../card/marks'
import { connections } from '../people/connection'
import { type CardRecord, cards, type GroupRecord, groups, memberships, pair, type StoredAnswers, type UserRecord, users } from '../records'
import { findsGroup, findsPerson, groupOfCard, groupsAbove, seesCard } from '../rights'

type Subject =
  | { __typename: 'UserRecommendation'; user: UserRecord }
  | { __typename: 'GroupRecommendation'; group: GroupRecord }
  | { __typename: 'CardRecommendation'; card: CardRecord }

export interface Candidate {
  _id: string
  subject: Subject
  answers?: StoredAnswers[] | null
  /** Groups or people that both have to do with. */
  inCommon: number
}

export interface Wish {
  user: UserRecord
  /** Groups within which to look; none means everywhere. */
  within: string[]
  cardTypes?: string[] | null
}

const NEWEST_CARDS = 300

const groupsOf = (user: UserRecord) => memberships.list({ user: user._id, standing: ['admin', 'member'] }).map(({ group }) => group)

/** How many of the groups each person is in. */
function membersOf(groupIds: string[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const { user } of memberships.list({ group: groupIds, standing: ['admin', 'member'] })) counts.set(user, (counts.get(user) ?? 0) + 1)
  return counts
}

function people({ user, within }: Wish): Candidate[] {
  const shared = membersOf(groupsOf(user))
  const wanted = within.length > 0 ? membersOf(within) : undefined
  return users
    .list({ type: ['normal', 'guardian'] })
    .filter((person) => person._id !== user._id && (!wanted || wanted.has(person._id)) && !connections.get(pair(user._id, person._id)))
    .filter((person) => findsPerson(user, person))
    .map((person) => ({
      _id: person._id,
      subject: { __typename: 'UserRecommendation', user: person },
      answers: person.profile.customFields,
      inCommon: shared.get(person._id) ?? 0,
    }))
}

/** Groups that the person is not in, sooner those with people he shares a group with. */
function otherGroups({ user, within }: Wish): Candidate[] {
  const own = groupsOf(user)
  const fellows = new Map<string, number>()
  for (const { group } of memberships.list({ user: [...membersOf(own).keys()] })) fellows.set(group, (fellows.get(group) ?? 0) + 1)
  return groups
    .list()
    .filter((group) => !group.isTemplate && !memberships.get(pair(group._id, user._id)) && findsGroup(user, group))
    .filter((group) => within.length === 0 || groupsAbove(group).some(({ _id }) => within.includes(_id)))
    .map((group) => ({
      _id: group._id,
      subject: { __typename: 'GroupRecommendation', group },
      answers: group.profile.customFields,
      inCommon: 1 + (fellows.get(group._id) ?? 0),
    }))
}

const ofTypes = (types: Wish['cardTypes']) =>
  types ? { sql: '+type IN (SELECT value FROM json_each(?))', values: [JSON.stringify(types)] } : {}

/** The newest cards of other people that the person has not read, sooner those of his groups. */
function newCards({ user, within, cardTypes }: Wish): Candidate[] {
  const own = new Set(groupsOf(user))
  const found: Candidate[] = []
  const keep = (card: CardRecord) =>
    !card.thread &&
    !isContainer(card) &&
    card.author !== user._id &&
    !marked('read', user, card._id) &&
    (within.length === 0 || within.includes(groupOfCard(card)?._id ?? '')) &&
    seesCard(user, card)
  for (const card of cards.walk({ where: { isTemplate: false, isArchived: false }, ...ofTypes(cardTypes), order: '-published', keep })) {
    const inCommon = own.has(groupOfCard(card)?._id ?? '') ? 3 : 1
    found.push({ _id: card._id, subject: { __typename: 'CardRecommendation', card }, answers: card.customFields, inCommon })
    if (found.length === NEWEST_CARDS) break
  }
  return found
}

export const candidates: Record<RecommendationType, (wish: Wish) => Candidate[]> = {
  USER: people,
  GROUP: otherGroups,
  CONTENT_CARD: newCards,
}
